/**
 * Draws a padlock on a 24 by 24 grid, scaled to `size` in pixels. Its colours are fixed and do not
 * follow the text colour. It is hidden from screen readers, so the surrounding element must
 * provide the label.
 */
interface LockGlyphProps {
  size?: number
}

/** The padlock that marks a face-down trump card. */
export function LockGlyph({ size = 14 }: LockGlyphProps) {
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true" focusable="false">
      <path d="M7.5 11V8a4.5 4.5 0 0 1 9 0v3" fill="none" stroke="#241a08" strokeWidth={2.6} strokeLinecap="round" />
      <path
        d="M5.5 10.5h13a1.5 1.5 0 0 1 1.5 1.5v7.5a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 19.5V12a1.5 1.5 0 0 1 1.5-1.5z"
        fill="#241a08"
      />
      <path d="M12 13.6a1.6 1.6 0 0 1 .9 2.9v1.8h-1.8v-1.8a1.6 1.6 0 0 1 .9-2.9z" fill="#f1d27a" />
    </svg>
  )
}
