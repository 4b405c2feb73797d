/**
 * A medal. It is an SVG and not an emoji, because the first emoji on a page blocks a slow phone for 100 ms while the
 * browser looks for a font.
 */
export function MedalIcon() {
  return (
    <svg
      viewBox="0 0 16 16"
      width="16"
      height="16"
      fill="none"
      stroke="currentColor"
      strokeWidth="1.4"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      <path d="M4 1h8L9.5 6h-3z" />
      <circle cx="8" cy="10.5" r="4.3" fill="#0e2c22" />
      <path d="m8 8.2.8 1.6 1.7.2-1.2 1.2.3 1.7L8 12.1l-1.6.8.3-1.7L5.5 10l1.7-.2z" fill="currentColor" stroke="none" />
    </svg>
  )
}
