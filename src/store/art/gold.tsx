/**
 * Draws gold coins, engraved letters and sparkles as SVG parts that go inside a caller's own
 * `svg`. `GoldDefs` defines the gradients, and `Coin` refers to them by id as `url(#…-rim)` and
 * `url(#…-face)`. A drawing must therefore render `GoldDefs` with the same `id` that it gives its
 * coins, or those fills find no gradient. One `GoldDefs` serves several coins. `Coin` paints from
 * back to front, and puts the monogram below its highlight. The engraved look of `Monogram` comes
 * from a light copy of the letter, shifted right and down under the dark one.
 */
type GradientOwner = { /** Prefix of the gradients' ids. */ id: string }

/** Gold gradients for the store's drawings: coin face, coin rim, and flat bars. */
export const GoldDefs = ({ id }: GradientOwner) => (
  <>
    <radialGradient id={`${id}-face`} cx="0.38" cy="0.3" r="0.78">
      <stop offset="0" stopColor="#fffbe0" />
      <stop offset="0.28" stopColor="#fbdf86" />
      <stop offset="0.62" stopColor="#dfa63a" />
      <stop offset="1" stopColor="#9a6213" />
    </radialGradient>
    <linearGradient id={`${id}-rim`} x1="0.15" y1="0" x2="0.85" y2="1">
      <stop offset="0" stopColor="#fff6cb" />
      <stop offset="0.35" stopColor="#e9b84a" />
      <stop offset="0.7" stopColor="#8a560f" />
      <stop offset="1" stopColor="#d39a34" />
    </linearGradient>
    <linearGradient id={`${id}-bar`} x1="0" y1="0" x2="0" y2="1">
      <stop offset="0" stopColor="#fff1b8" />
      <stop offset="0.3" stopColor="#efc45a" />
      <stop offset="0.62" stopColor="#b57a1e" />
      <stop offset="1" stopColor="#6e430b" />
    </linearGradient>
  </>
)

/** SVG path of the letter V, the game's initial, two units high. */
const MONOGRAM = 'M-1.05-.92H-.2V-.74H-.44L.08.42.5-.74H.24V-.92H1V-.74H.8L.08.96H-.1L-.83-.74H-1.05Z'

/** The game's initial, engraved into metal. */
export const Monogram = ({ x, y, size }: { x: number; y: number; size: number }) => (
  <g transform={`translate(${x} ${y}) scale(${size})`}>
    <path d={MONOGRAM} fill="#fff3bf" opacity="0.85" transform="translate(.06 .1)" />
    <path d={MONOGRAM} fill="#6b3f08" />
  </g>
)

/**
 * Sizes are fractions of `r`, so a coin keeps its proportions: with `r` 10 the face has radius
 * 8.4, and the ridges are 0.5 long with gaps of 1. `x` and `y` give the centre, and `tilt` turns
 * the coin about it, in degrees, together with its shadow's offset.
 */
type CoinProps = GradientOwner & { x: number; y: number; r: number; tilt?: number; monogram?: boolean }

/** A coin seen from the front, with a shadow. */
export const Coin = ({ id, x, y, r, tilt = 0, monogram }: CoinProps) => (
  <g transform={`translate(${x} ${y}) rotate(${tilt})`}>
    <circle cx={r * 0.08} cy={r * 0.16} r={r * 1.03} fill="#1a0c02" opacity="0.45" />
    <circle r={r} fill={`url(#${id}-rim)`} />
    <circle
      r={r * 0.93}
      fill="none"
      stroke="#7a4a0c"
      strokeWidth={r * 0.1}
      strokeDasharray={`${r * 0.05} ${r * 0.1}`}
      opacity="0.55"
    />
    <circle r={r * 0.84} fill={`url(#${id}-face)`} />
    <circle r={r * 0.66} fill="none" stroke="#8a560f" strokeWidth={r * 0.06} opacity="0.7" />
    <circle
      r={r * 0.66}
      cx={r * 0.03}
      cy={r * 0.05}
      fill="none"
      stroke="#fff6cf"
      strokeWidth={r * 0.04}
      opacity="0.6"
    />
    {monogram && <Monogram x={0} y={0} size={r * 0.42} />}
    <path
      d={`M${-r * 0.72} ${-r * 0.12}A${r * 0.74} ${r * 0.74} 0 0 1 ${r * 0.12} ${-r * 0.72}A${r * 0.95} ${r * 0.95} 0 0 0 ${-r * 0.72} ${-r * 0.12}Z`}
      fill="#fffdf0"
      opacity="0.8"
    />
  </g>
)

/** A four-pointed star of light. */
export const Sparkle = ({ x, y, r }: { x: number; y: number; r: number }) => (
  <path
    d="M0-1C.1-.26.26-.1 1 0 .26.1.1.26 0 1-.1.26-.26.1-1 0-.26-.1-.1-.26 0-1Z"
    transform={`translate(${x} ${y}) scale(${r})`}
    fill="#fffbe6"
  />
)
