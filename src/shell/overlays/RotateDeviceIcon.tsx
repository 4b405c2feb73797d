/**
 * Draws an upright phone below an arc whose arrowhead points down at the right end. It takes the
 * surrounding text colour and is hidden from screen readers, because the prompt's title says the
 * same.
 */
export function RotateDeviceIcon() {
  return (
    <svg
      className="orientation-gate-icon"
      aria-hidden="true"
      width="96"
      height="96"
      viewBox="0 0 96 96"
      fill="none"
      stroke="currentColor"
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <rect x="32" y="14" width="32" height="68" rx="6" strokeWidth="3" fill="rgb(241 210 122 / 8%)" />
      <path d="M42 20h12" strokeWidth="2" opacity="0.7" />
      <circle cx="48" cy="76" r="2" fill="currentColor" stroke="none" opacity="0.7" />
      <path d="M18 48a30 30 0 0 1 60 0" strokeWidth="2.5" opacity="0.85" />
      <path d="m72 42 6 6 6-6" strokeWidth="2.5" />
    </svg>
  )
}
