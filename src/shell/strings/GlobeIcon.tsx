/**
 * Draws a small globe in the surrounding text color and hides it from screen readers.
 */
export function GlobeIcon() {
  return (
    <svg
      width="14"
      height="14"
      viewBox="0 0 14 14"
      fill="none"
      stroke="currentColor"
      strokeWidth="1.2"
      aria-hidden="true"
    >
      <circle cx="7" cy="7" r="6" />
      <path d="M1 7h12M7 1a9 9 0 0 1 0 12M7 1a9 9 0 0 0 0 12" />
    </svg>
  )
}
