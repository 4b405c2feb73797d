/*
 * Paints the jack as a stack of shapes in figure coordinates, from the halo at the back to the
 * hand at the front. Cape, neck and back hair come before the face; the hairline, cap and coronet
 * then cover the upper edge of the face, and collar and tunic cover the neck. The path constants
 * hold outlines that are painted more than once, and fine lines for folds and hair. Suit colours
 * come from the caller, while cloth and hair colours are fixed here.
 */
import type { SuitArt } from './courtArt'
import { interpolatedCurves } from './engraving'
import { Fist } from './Fist'
import { JackCoronet } from './JackCoronet'
import { JackHalo } from './JackHalo'
import { COURT_SKINS, ProfileFace } from './ProfileFace'
import { SuitBadge } from './SuitBadge'
import { SuitGem } from './SuitGem'
import { Sword } from './Sword'

const TUNIC = '#243A6E'
const TUNIC_SHADE = '#0F1F46'

const HAIR_COLOR = '#3A2618'
/**
 * Left open on purpose. The fill adds 'H43L44 42Z' to close the shape over the temple, and the
 * outline strokes the bare path, so no line appears where this hair joins the hair behind it.
 */
const HAIRLINE =
  'M63.6 43C63 45 61 46 59.6 47.6C58 49.6 57.6 52 56.6 55C55 53.6 52.4 54 51.4 56.4C50.6 59 51.4 62 50 66'
/**
 * Fine strands over the temple hair. They have to be painted after its fill, which would otherwise
 * cover them.
 */
const TEMPLE_TONE = interpolatedCurves([61.6, 44, 58, 46, 56, 48, 55.4, 51.6], [44, 44, 44, 52, 46, 58, 46, 65], 6)
/**
 * Folds on the left half of the tunic, between about x = 26 and 40. Their counterpart on the right
 * is a separate constant, and the two strings are joined into one path because they share colour
 * and width.
 */
const TUNIC_TONE = interpolatedCurves([28, 106, 26, 114, 27, 122, 30, 131], [38, 106, 37, 114, 38, 122, 40, 131], 7)
const TUNIC_TONE_RIGHT = interpolatedCurves(
  [72, 106, 74, 114, 73, 122, 70, 131],
  [63, 106, 63, 114, 62, 122, 60, 131],
  6,
)
/**
 * Creases of the soft cap. They lie below y = 45, because the band of the coronet covers the cap
 * above that.
 */
const CAP_TONE =
  'M28 45C27 50 30 55 33.6 58M32 45.6C31.4 50 33 53 35 55M38 45.6Q37 47 36.8 49M44 45.8V46.6M71 45.4Q70 47 68 47.6M74 45Q73 47 71 48'
/**
 * Folds along the left side of the cape, painted before hair, collar and tunic so that these can
 * overlap them.
 */
const CAPE_TONE = interpolatedCurves([32, 97, 24, 106, 20, 118, 18, 131], [34, 102, 28, 110, 26, 120, 25, 131], 5)

/**
 * Follows the upper edge of the tunic about 0.7 lower: the tunic has its middle point at (50,
 * 108), this line at (50, 108.7). A change to one needs the same change in the other. It is
 * stroked 1.6 wide in ink and then 0.9 wide in the accent, which leaves an ink edge of 0.35 on
 * both sides.
 */
const NECKLINE = 'M28.6 102.6Q34 99.4 40 104.7L50 108.7 60 104.7Q66 99.4 71.4 102.6'
const TUNIC_LIGHT = 'M27.6 105Q25 114 26.4 124M41.6 108Q42.6 119 42 131M55 110V131M61.6 107Q62.2 112 62 118'

export function JackFigure({ suit }: { suit: SuitArt }) {
  const { accent, ink, panelFill } = suit
  const gem = { suit, accent, ink }
  // Colours the neck and the hand. ProfileFace looks up its own skin from the rank, so the rank
  // passed to it has to stay 'J' for face and hand to match.
  const skin = COURT_SKINS.J
  // Order is what makes the parts overlap correctly. The sword and the fist share x = 82, and the
  // fist comes last so that its fingers close over the sword. The buckle is centred on its gem: 47
  // + 6 / 2 = 50 and 106 + 3.6 / 2 = 107.8.
  return (
    <>
      <JackHalo suit={suit} />
      <path d="M38 94C26 96 18 104 14 132H86C82 104 74 96 62 94Z" fill={ink} stroke={accent} strokeWidth={0.8} />
      <path d={CAPE_TONE} fill="none" stroke={accent} strokeWidth={0.35} opacity={0.7} />
      <path
        d="M42 60C42.6 72 43 80 40 88V100H60V90C57.6 87 57 84 57 78.8"
        fill={skin.skin}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path
        d="M50 34C42 33 35.8 38 35.2 46C34.6 53 37 57 35 63C36 66 40 67 43 66.4C46 67 48 66.6 50 66"
        fill={HAIR_COLOR}
        stroke={ink}
        strokeWidth={0.35}
      />
      <path
        d="M38.4 45C37 52 40 57 38 64M42.4 44C41 52 44.4 58 42.4 65.4"
        fill="none"
        stroke="#1F140A"
        strokeWidth={0.3}
        opacity={0.7}
      />
      <path d="M40.4 45C39 52 42 58 40.2 65" fill="none" stroke="#6B4628" strokeWidth={0.55} opacity={0.9} />
      <ProfileFace cy={54} direction={-1} ink={ink} mature={false} beard={false} rank="J" />
      <path d={`${HAIRLINE}H43L44 42Z`} fill={HAIR_COLOR} />
      <path d={HAIRLINE} fill="none" stroke={ink} strokeWidth={0.35} />
      <path d={TEMPLE_TONE} fill="none" stroke="#6B4628" strokeWidth={0.35} />
      {/* The soft cap, which is visible below the band of the coronet. */}
      <path
        d="M24 43C22 50 27 58 33 60C36 60 36.4 54 36 50C38 47.4 44 46.4 50 46.4C57 46.4 63 46.6 67 47.6C72 48.6 76 47 76.6 43Z"
        fill={TUNIC}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path d={CAP_TONE} fill="none" stroke={TUNIC_SHADE} strokeWidth={0.4} />
      <JackCoronet suit={suit} />

      {/* A pleated linen collar closes the neck. */}
      <path d="M38.6 85.6Q49 91 59.6 85.6L63.6 100 50 106 36.4 100Z" fill={panelFill} stroke={ink} strokeWidth={0.4} />
      <path d="M41.4 87V98M44.4 88V98M55.4 88V98M58 87V98" stroke={ink} strokeWidth={0.25} opacity={0.6} />
      <g fill={accent} stroke={ink} strokeWidth={0.4}>
        <path d="M40 86L36 100 46 96ZM60 86L64 100 54 96Z" />
        <path d="M44 88L50 100 56 88V94L50 106 44 94Z" />
      </g>
      <path d="M46 90L50 98 54 90" fill="none" stroke={ink} strokeWidth={0.3} opacity={0.4} />
      <path
        d="M28 102Q34 98.6 40 104L50 108 60 104Q66 98.6 72 102Q79 117 72 132H28Q21 117 28 102Z"
        fill={TUNIC}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path d={NECKLINE} fill="none" stroke={ink} strokeWidth={1.6} />
      <path d={NECKLINE} fill="none" stroke={accent} strokeWidth={0.9} />
      <path d={TUNIC_LIGHT} fill="none" stroke="#5E7CBC" strokeWidth={0.5} opacity={0.8} />
      <path d={TUNIC_TONE + TUNIC_TONE_RIGHT} fill="none" stroke={TUNIC_SHADE} strokeWidth={0.42} />
      <path d="M50 108V132" stroke={TUNIC_SHADE} strokeWidth={0.6} opacity={0.6} />
      <path d="M26 116L74 102" stroke={ink} strokeWidth={2.5} />
      <path d="M26 116L74 102" stroke={accent} strokeWidth={1.6} opacity={0.97} />
      <path
        d="M33 113.2L33.6 114.6M41 110.8L41.6 112.2M58.4 105.8L59 107.2M66.4 103.4L67 104.8"
        stroke={ink}
        strokeWidth={0.25}
        opacity={0.5}
      />
      <rect x={47} y={106} width={6} height={3.6} fill={accent} stroke={ink} strokeWidth={0.3} />
      <SuitGem {...gem} x={50} y={107.8} size={1} />
      {[115, 121, 127].map((y) => (
        <circle key={y} cx={50} cy={y} r={0.9} fill={accent} stroke={ink} strokeWidth={0.25} />
      ))}
      <path
        d="M31 111Q28.6 120 30 128M40 113Q38.6 121 40 128M59 112Q60.6 121 59.4 128M68 110Q71 119 69 128"
        fill="none"
        stroke={ink}
        strokeWidth={0.28}
        opacity={0.5}
      />
      <path d="M28 128H72" stroke={accent} strokeWidth={0.5} opacity={0.7} />
      <SuitBadge suit={suit} shape="lozenge" x={64} y={112} size={9} />
      <Sword suit={suit} x={82} y={100}>
        <path d="M-11 4C-13 14 -12 26 -8 32H5C7 26 7 18 4 10Z" fill={TUNIC} stroke={ink} strokeWidth={0.4} />
      </Sword>
      <Fist x={82} y={105} direction={-1} skin={skin} ink={ink} />
    </>
  )
}
