/**
 * Draws a narrow window with arrows pointing outwards on both sides, in the surrounding text
 * colour. Screen readers skip it and read the prompt's title instead.
 */
export function WidenWindowIcon() {
  return (
    <svg
      aria-hidden="true"
      width="96"
      height="96"
      viewBox="0 0 96 96"
      fill="none"
      stroke="currentColor"
      strokeLinecap="round"
      strokeLinejoin="round"
      strokeWidth="2.5"
    >
      <rect x="30" y="22" width="36" height="52" rx="5" strokeWidth="3" fill="rgb(241 210 122 / 8%)" />
      <path d="M30 33h36" strokeWidth="2" opacity="0.7" />
      <path d="M20 48H6M76 48h14" opacity="0.85" />
      <path d="m12 42-6 6 6 6M84 42l6 6-6 6" />
    </svg>
  )
}
