/**
 * Line drawings for the platform tiles, in the text colour of their surroundings. They are hidden
 * from screen readers, since the tile names the platform in words. The 48-unit drawing is shown at
 * 44 pixels, so a stroke of 2.6 appears about 2.4 pixels wide.
 */
const svgProps = { viewBox: '0 0 48 48', width: 44, height: 44, 'aria-hidden': true, focusable: false }
/**
 * Without `as const`, `round` would widen to `string`, which the SVG attribute types do not
 * accept.
 */
const line = {
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth: 2.6,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const

export const AndroidIcon = () => (
  <svg {...svgProps}>
    <path {...line} d="M8 33a16 16 0 0 1 32 0ZM13 12l5 7M35 12l-5 7" />
    <circle cx="17.500" cy="27" r="2" fill="currentColor" />
    <circle cx="30.500" cy="27" r="2" fill="currentColor" />
  </svg>
)

export const BrowserIcon = () => (
  <svg {...svgProps}>
    <circle {...line} cx="24" cy="24" r="17" />
    <path {...line} d="M7 24h34M24 7c-11 10-11 24 0 34M24 7c11 10 11 24 0 34" />
  </svg>
)

export const IosIcon = () => (
  <svg {...svgProps}>
    <rect {...line} x="14" y="5" width="20" height="38" rx="5" />
    <path {...line} d="M21 9.500h6M20 38.500h8" />
  </svg>
)
