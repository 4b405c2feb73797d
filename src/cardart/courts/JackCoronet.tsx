/*
 * Draws the jack's headgear in figure coordinates, symmetrical about x = 50. The plume comes
 * first, so that the body of the coronet hides its root. Then follow the shadow, the body with its
 * engraving and gems, and finally the band, which covers the lower edge of the body.
 */
import { HIGHLIGHT_CREAM, type SuitArt } from './courtArt'
import { curvedBand } from './engraving'
import { SuitGem } from './SuitGem'

/**
 * Used for both the shadow and the body, so the two can't drift apart. The points peak at y = 28,
 * 22, 18, 22 and 28. The three upper gems sit two units below the inner peaks, for example at (50,
 * 20) under (50, 18), and have to be moved along with them.
 */
const CORONET =
  'M22 38L26 28Q28.6 32 32 33Q36 29 38 22Q40.6 28 44 30Q48.6 26 50 18Q51.4 26 56 30Q59.4 28 62 22Q64 29 68 33' +
  'Q71.4 32 74 28L78 38Q50 41 22 38Z'

/** The coronet with its plume. */
export function JackCoronet({ suit }: { suit: SuitArt }) {
  const { accent, ink } = suit
  const gem = { suit, accent, ink }
  // The three curved bands share their first two arguments, 20 and 80, so that the trims keep to
  // the ends of the dark band.
  return (
    <>
      <Plume suit={suit} />
      <path d={CORONET} fill={ink} opacity={0.28} transform="translate(.6 1.2)" />
      <path d={CORONET} fill={accent} stroke={ink} strokeWidth={0.5} />
      <path d="M23.6 34Q50 36.6 76.4 34L78 38H22Z" fill="#000" opacity={0.28} />
      <path
        d="M27 31L25.4 36M38.6 26L37.4 35M50.6 23L49.6 34M62.4 26L62 35M73.4 31L74 36"
        stroke={HIGHLIGHT_CREAM}
        strokeWidth={0.5}
        opacity={0.75}
      />
      <SuitGem {...gem} x={50} y={20} size={2} />
      <SuitGem {...gem} x={38} y={24} size={1.2} />
      <SuitGem {...gem} x={62} y={24} size={1.2} />
      <path d={curvedBand(20, 80, 38, 6)} fill={ink} />
      <path d={curvedBand(20, 80, 38, 1.4)} fill={HIGHLIGHT_CREAM} opacity={0.85} />
      <path d={curvedBand(20, 80, 42.5, 1.5)} fill={accent} opacity={0.5} />
      <SuitGem {...gem} x={50} y={41.8} size={1.6} />
      {[32, 68].map((x) => (
        <g key={x}>
          <circle cx={x} cy={41.5} r={1.1} fill={accent} />
          <circle cx={x - 0.3} cy={41.2} r={0.35} fill={HIGHLIGHT_CREAM} opacity={0.8} />
        </g>
      ))}
      <circle cx={41} cy={41.7} r={0.6} fill={accent} />
      <circle cx={59} cy={41.7} r={0.6} fill={accent} />
    </>
  )
}

/**
 * The middle feather reaches up to y = -2, just inside the view box of CourtCardArt, which starts
 * at y = -3. The feathers meet at (50, 35), behind the coronet.
 */
function Plume({ suit }: { suit: SuitArt }) {
  const { accent, ink } = suit
  return (
    <>
      <g fill={accent} stroke={ink} strokeWidth={0.3}>
        <path d="M50 35C44 28 41 14 46 6C50 12 51 24 50 35ZM50 35C56 28 59 14 54 6C50 12 49 24 50 35Z" opacity={0.7} />
        <path d="M50 35C45 24 45 8 50 -2C55 8 55 24 50 35Z" opacity={0.95} />
      </g>
      <path
        d="M50 0V33M46.4 9Q46 22 49.4 32M53.6 9Q54 22 50.6 32"
        fill="none"
        stroke={ink}
        strokeWidth={0.35}
        opacity={0.55}
      />
      <path d="M48.6 5Q47 15 48.8 26" fill="none" stroke="#fff" strokeWidth={0.4} opacity={0.6} />
      <path
        d="M50 6L47.6 4.6M50 10L47 8M50 14L46.8 12M50 18L46.8 16M50 6L52.4 4.6M50 10L53 8M50 14L53.2 12M50 18L53.2 16"
        stroke={ink}
        strokeWidth={0.24}
        opacity={0.5}
      />
      <circle cx={50} cy={33} r={1.5} fill={accent} stroke={ink} strokeWidth={0.4} />
      <SuitGem suit={suit} accent={accent} ink={ink} x={50} y={33} size={1} />
    </>
  )
}
