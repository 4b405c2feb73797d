/*
 * Draws the king's crown in figure coordinates, symmetrical about x = 50. Shadow, body and
 * engraving come first, then the gems and beads on the points, and finally the dark band with its
 * trims and stones. The band goes over the lower edge of the body, so it has to follow it.
 */
import type { SuitArt } from './courtArt'
import { curvedBand } from './engraving'
import { SuitGem } from './SuitGem'

/**
 * The five points peak at (32, 18), (44, 12), (50, 4), (56, 12) and (68, 18). The gems and beads
 * repeat these positions as plain numbers, with the top gem two units higher at (50, 2), so a
 * change to the outline means moving them too.
 */
const CROWN =
  'M30 34L32 18Q33.6 23.6 38 26Q42.6 21 44 12Q45.6 16.6 47 18.4Q49.4 12 50 4Q50.6 12 53 18.4Q54.4 16.6 56 12' +
  'Q57.4 21 62 26Q66.4 23.6 68 18L70 34Q50 37 30 34Z'

export function KingCrown({ suit }: { suit: SuitArt }) {
  const { accent, ink } = suit
  const gem = { suit, accent, ink }
  // The highlights on the band's two beads are shifted by 0.3 to the left and upwards on both
  // sides, not mirrored, so that the light comes from one direction.
  return (
    <>
      <path d={CROWN} fill={ink} opacity={0.25} transform="translate(.5 1.2)" />
      <path d={CROWN} fill={accent} stroke={ink} strokeWidth={0.5} />
      <path d="M30.8 28Q50 30.6 69.2 28L70 34H30Z" fill="#000" opacity={0.22} />
      <path
        d="M33 22L32.4 31M44.2 16L42.6 27M49.8 11L49 24M55.8 17L55 27M67 22L67.4 31"
        stroke="#fff"
        strokeWidth={0.5}
        opacity={0.55}
      />
      {/* Engraved lilies between the points of the crown. */}
      <path
        d="M38 28.6Q36.4 31 38 33.4Q39.6 31 38 28.6ZM36.8 33.4C36.4 31.4 35 31 34.4 32.2M39.2 33.4C39.6 31.4 41 31 41.6 32.2M50 24Q47.8 28 50 32Q52.2 28 50 24ZM48.6 32C48 29 46 28.4 45.2 30.2M51.4 32C52 29 54 28.4 54.8 30.2M62 28.6Q60.4 31 62 33.4Q63.6 31 62 28.6ZM60.8 33.4C60.4 31.4 59 31 58.4 32.2M63.2 33.4C63.6 31.4 65 31 65.6 32.2"
        fill="none"
        stroke={ink}
        strokeWidth={0.35}
        opacity={0.7}
      />
      <SuitGem {...gem} x={50} y={2} />
      <SuitGem {...gem} x={44} y={12} size={1.6} />
      <SuitGem {...gem} x={56} y={12} size={1.6} />
      <circle cx={32} cy={18} r={0.95} fill={accent} stroke={ink} strokeWidth={0.25} />
      <circle cx={68} cy={18} r={0.95} fill={accent} stroke={ink} strokeWidth={0.25} />
      <path d={curvedBand(28, 72, 34, 6)} fill={ink} />
      <path d={curvedBand(28, 72, 34, 1.3)} fill={accent} opacity={0.85} />
      <path d={curvedBand(28, 72, 38.5, 1.3)} fill={accent} opacity={0.55} />
      <SuitGem {...gem} x={50} y={37.6} size={2} />
      {[36, 64].map((x) => (
        <g key={x}>
          <circle cx={x} cy={37.2} r={1.1} fill={accent} />
          <circle cx={x - 0.3} cy={36.9} r={0.35} fill="#fff" opacity={0.75} />
        </g>
      ))}
    </>
  )
}
