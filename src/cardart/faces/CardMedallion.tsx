/*
 * Draws the middle of an ace around the origin and moves it as a whole to (350, 490). Rays and
 * dots are computed once when the module loads, and the suit changes only the large symbol and its
 * fill. The symbol comes last so that it covers the faint lettering.
 */
import { Lettering } from '../Lettering'
import type { SuitLetter } from '../suitLetters'
import { cardFaceFill, pipFill } from './cardFaceDefs'
import { SuitGlyph } from './SuitGlyph'

/**
 * Each text goes straight into `translate()` and is also the React key, so no two may be equal.
 */
const RIM_ORNAMENTS = ['0 -228', '228 0', '0 228', '-228 0']
const LEAVES =
  'M16 0C21-10.600 29-10.600 34 0C29 10.600 21 10.600 16 0ZM-16 0C-21-10.600-29-10.600-34 0C-29 10.600-21 10.600-16 0Z'

/**
 * Returns an SVG path with every second of 24 rays, starting with the ray `first`. Strong and faint rays alternate, so
 * each kind has its own path.
 */
function rays(first: number): string {
  let path = ''
  // Neighbouring rays are 15 degrees apart, and the step of 2 gives twelve rays per path, 30
  // degrees apart.
  for (let k = first; k < 24; k += 2) {
    const [x, y] = [Math.cos((k * Math.PI) / 12), Math.sin((k * Math.PI) / 12)]
    // Each ray runs outwards from radius 175 to 230. For `k` = 0 this gives `M175.0 0.0L230.0
    // 0.0`.
    path += `M${(175 * x).toFixed(1)} ${(175 * y).toFixed(1)}L${(230 * x).toFixed(1)} ${(230 * y).toFixed(1)}`
  }
  return path
}

const STRONG_RAYS = rays(0)
const FAINT_RAYS = rays(1)
/**
 * The angles are 15, 45, 75 and so on up to 345 degrees, which are the angles of the faint rays.
 * Radius 218 puts each dot near the outer end of its ray.
 */
const DOTS = Array.from({ length: 12 }, (_, k) => {
  const angle = ((k * 30 + 15) * Math.PI) / 180
  return { cx: (218 * Math.cos(angle)).toFixed(1), cy: (218 * Math.sin(angle)).toFixed(1) }
})

/** The ornament in the centre of an ace. */
export function CardMedallion({ suit }: { suit: SuitLetter }) {
  const gold = cardFaceFill('gold')
  return (
    <g transform="translate(350 490)">
      <ellipse rx={180} ry={240} fill={cardFaceFill('emerald')} opacity={0.4} />
      <ellipse rx={180} ry={240} fill={cardFaceFill('damask')} opacity={0.55} />
      <ellipse rx={180} ry={240} fill="none" stroke={gold} strokeWidth={3} />
      <ellipse rx={166} ry={226} fill="none" stroke={gold} strokeWidth={0.8} opacity={0.5} />
      <g opacity={0.13} fill={gold}>
        <Lettering text="V" y={-12} size={110} />
        <rect x={-44} y={47.4} width={88} height={1.2} opacity={0.9} />
        <Lettering text="304" y={86} size={36} />
      </g>
      {RIM_ORNAMENTS.map((position) => (
        <g
          key={position}
          transform={`translate(${position})`}
          opacity={0.85}
          fill={gold}
          stroke="#3a2606"
          strokeWidth={0.7}
        >
          <path d={LEAVES} />
          <circle r={3.5} strokeWidth={0.6} />
        </g>
      ))}
      <g stroke="#b88324" strokeLinecap="round">
        <path d={STRONG_RAYS} strokeWidth={3} opacity={0.85} />
        <path d={FAINT_RAYS} strokeWidth={1.4} opacity={0.45} />
      </g>
      {DOTS.map((dot) => (
        <circle key={`${dot.cx} ${dot.cy}`} {...dot} r={2.4} fill={gold} opacity={0.85} />
      ))}
      <SuitGlyph suit={suit} fill={pipFill(suit)} transform="scale(2.6)" />
    </g>
  )
}
