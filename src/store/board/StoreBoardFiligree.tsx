/**
 * Draws an ornament for one corner of the store board by mirroring a single drawing inside its
 * 48-unit view box. For `tr`, x becomes 48 - x, so the point 3,46 lands on 45,46; the half turn of
 * `br` equals both mirrorings together.
 */
type Corner = 'tl' | 'tr' | 'bl' | 'br'

/** Transforms for the four corners. The ornament is drawn for the upper left corner. */
const CORNER_TRANSFORMS: Readonly<Record<Corner, string | undefined>> = {
  tl: undefined,
  tr: 'matrix(-1 0 0 1 48 0)',
  bl: 'matrix(1 0 0 -1 0 48)',
  br: 'rotate(180 24 24)',
}

/**
 * Lines and the small filled shape use `currentColor`, so the CSS text colour sets the ornament's
 * colour.
 */
export const StoreBoardFiligree = ({ corner }: { corner: Corner }) => (
  <svg
    className="store-filigree"
    data-corner={corner}
    viewBox="0 0 48 48"
    aria-hidden="true"
    focusable="false"
    data-testid={`store-board-fil-${corner}`}
  >
    <g transform={CORNER_TRANSFORMS[corner]} fill="none" stroke="currentColor" strokeWidth="1.3" strokeLinecap="round">
      <path d="M3 46V17C3 8.5 8.5 3 17 3H46" />
      <path d="M8 40V20C8 12.5 12.5 8 20 8H40" strokeWidth="0.7" opacity="0.7" />
      <path d="M12.5 33C11 23 15 19.5 19.5 20.5 23.5 21.5 23 26.5 19.5 26 17.5 25.7 17.6 23.4 19 23.2" />
      <path d="M33 12.5C23 11 19.5 15 20.5 19.5 21.5 23.5 26.5 23 26 19.5 25.7 17.5 23.4 17.6 23.2 19" />
      <path d="M12 12 16.5 13.5 15 15 13.5 16.5Z" fill="currentColor" strokeWidth="0.6" strokeLinejoin="round" />
    </g>
  </svg>
)
