/*
 * Paints the queen from back to front in one shared coordinate space, where later shapes hide
 * earlier ones. Veil, mantle and back hair come first, then throat and face, then the front hair
 * over the edge of the face, the crown, the clothes and finally the flower with its sleeve and the
 * fist. The path constants hold outlines that are drawn more than once and sets of shading lines
 * computed when the module loads. Most shapes have absolute positions, so moving one body part
 * means moving its neighbours and its shading too.
 */
import type { SuitArt } from './courtArt'
import { interpolatedCurves } from './engraving'
import { Fist } from './Fist'
import { Flower } from './Flower'
import { COURT_SKINS, ProfileFace } from './ProfileFace'
import { QueenCrown } from './QueenCrown'
import { SuitBadge } from './SuitBadge'
import { SuitGem } from './SuitGem'

/**
 * Also colours the lining under the crown, the velvet inside it and the sleeve, so a change here
 * recolours all of them together with the gown.
 */
const GOWN = '#5C2030'
const GOWN_SHADE = '#3A0F1F'

/**
 * Fills both the hair behind the face and the front strands painted over it. They need the same
 * colour to look like one head of hair.
 */
const HAIR_COLOR = '#6B3E26'
/**
 * Left open on purpose. For the fill, the component appends two more points and a Z; for the
 * outline it strokes the path as it is, so the ink follows only the edge against the face and not
 * the inner side, where front and back hair meet. A Z at the end here would break both uses.
 */
const HAIRLINE =
  'M37.4 40C38.6 44 42.6 46.4 44.4 50C45.4 52 45.6 54 46.4 55.6C48.4 54.4 49.6 56 49.6 58.4C49 63 49.6 72 55 82C57 85.6 59 87.6 61 89'
/**
 * Six lines that fan out from the temple. Their starts move from x 40 to 52 in steps of 12 / 5 =
 * 2.4, while their ends drop from y 52.6 to 78, so the second line runs from (42.4, 41) to (48.8,
 * 57.68).
 */
const TEMPLE_TONE = interpolatedCurves([40, 41, 42, 46, 46, 48, 47, 52.6], [52, 41, 52, 52, 52, 64, 56, 78], 6)
const HAIR_TONE = interpolatedCurves([53, 44, 58, 58, 53, 76, 56, 98], [69, 46, 73, 62, 64, 78, 68, 104], 8)
const GOWN_TONE = interpolatedCurves([33, 106, 36, 114, 36, 122, 37, 131], [39, 109, 40, 116, 40, 124, 41, 131], 5)
/**
 * Mirror image of GOWN_TONE about x 50: each x is 100 minus the one on the left, such as 33 and
 * 67, and each y is equal. Change both together. Their strings can be joined into one path because
 * each curve starts with its own absolute M.
 */
const GOWN_TONE_RIGHT = interpolatedCurves(
  [67, 106, 64, 114, 64, 122, 63, 131],
  [61, 109, 60, 116, 60, 124, 59, 131],
  5,
)
const VEIL_TONE = interpolatedCurves([73, 41, 76, 55, 71, 72, 74, 98], [76, 41, 79, 55, 74, 72, 78, 98], 4)
/**
 * The five lines spread towards the hem: they start 0.75 apart in x and end 2.25 apart, from 19 to
 * 28 at y 131.
 */
const MANTLE_TONE = interpolatedCurves([30, 99, 23, 108, 20, 120, 19, 131], [33, 102, 29, 110, 28, 120, 28, 131], 5)

/**
 * Runs 0.8 below the upper edge of the gown, so a change to that edge is needed here as well. It
 * is stroked twice, 2 wide in ink and then 1.3 wide in the accent colour, which leaves an ink
 * border of 0.35 on both sides.
 */
const NECKLINE = 'M30.6 104.8Q35 103.8 40 108.8L50 112.8 60 108.8Q65 103.8 69.4 104.8'
const GOWN_LIGHT = 'M31 108Q29 115 30 123M41.6 112Q42.4 120 42 131M58.6 112.4Q57.6 120 57.4 131'

/**
 * The necklace hangs in half a sine wave: y is 84 at both ends, 86.3 at the second pearl and 88.6
 * at the middle one, just above the pendant gem. The height depends on the index and not on x, so
 * the divisor 6 must stay one less than the number of pearls. Each x is also a React key and must
 * be unique.
 */
const PEARLS = [40, 43, 46, 50, 54, 57, 60].map((x, i) => ({
  x,
  y: Math.round((84 + 4.6 * Math.sin((i * Math.PI) / 6)) * 10) / 10,
}))

export function QueenFigure({ suit }: { suit: SuitArt }) {
  // Only ink differs in colour between the suits here, since accent and panelFill are shared by
  // all four. As ink also fills the mantle, red suits get a red mantle and black suits a nearly
  // black one.
  const { accent, ink, panelFill } = suit
  const gem = { suit, accent, ink }
  // The throat and the fist take their colour from this one object, so they match. ProfileFace
  // gets the rank instead.
  const skin = COURT_SKINS.Q
  return (
    <>
      {/* The veil hangs from the crown behind the hair. */}
      <path
        d="M60 40H77C80.6 54 75 70 79 86C80 92 80.4 97 79 101L62 98Z"
        fill="#C98BA2"
        fillOpacity={0.42}
        stroke="#8E4A63"
        strokeWidth={0.35}
      />
      <path d={VEIL_TONE} fill="none" stroke="#fff" strokeWidth={0.45} opacity={0.7} />
      <path d="M36 95C26 97 18 104 15 132H85C82 104 74 97 64 95Z" fill={ink} stroke={accent} strokeWidth={0.8} />
      <path d={MANTLE_TONE} fill="none" stroke={accent} strokeWidth={0.35} opacity={0.7} />
      <path
        d="M50 32C62 31 70.6 37 71.6 47C72.4 56 68 62 69.4 71C70.6 79 74 86 71 94C69 100 70 106 66 110C62 106 61 100 58 96C54 91 50 88 50 80Z"
        fill={HAIR_COLOR}
        stroke={ink}
        strokeWidth={0.35}
      />
      <path d={HAIR_TONE} fill="none" stroke="#3D2014" strokeWidth={0.3} opacity={0.65} />
      <path
        d="M60 44C66 56 60 66 62 78C63 88 66 94 65 102M66 46C70 56 64 66 66 76C67.4 84 70 90 68 98"
        fill="none"
        stroke="#A06848"
        strokeWidth={0.5}
        opacity={0.75}
      />
      {/* Throat and shoulders. */}
      <path
        d="M43 77C43 80.6 41.6 82 37.4 83.4C32.6 86 30.6 95 30 105H70C69 98 66 92 61 88.6C57.6 86 56.6 82 57 70"
        fill={skin.skin}
        stroke={ink}
        strokeWidth={0.4}
      />
      <ProfileFace cy={54} direction={1} ink={ink} mature beard={false} rank="Q" />
      <path d="M38 84Q50 96 62 84" fill="none" stroke={ink} strokeWidth={0.3} opacity={0.4} />
      {PEARLS.map(({ x, y }) => (
        <g key={x}>
          <circle cx={x} cy={y} r={0.95} fill="#F2EAD5" stroke={ink} strokeWidth={0.22} />
          <circle cx={x - 0.3} cy={y - 0.3} r={0.3} fill="#fff" opacity={0.85} />
        </g>
      ))}
      <SuitGem {...gem} x={50} y={91} size={1.8} />
      <path d={`${HAIRLINE}L66 86 58 38Z`} fill={HAIR_COLOR} />
      <path d={HAIRLINE} fill="none" stroke={ink} strokeWidth={0.35} />
      <path d={TEMPLE_TONE} fill="none" stroke="#3D2014" strokeWidth={0.3} opacity={0.7} />
      <path
        d="M43 41C45 46 49.6 49 50.6 56C51.4 64 53 72 57 80M48.6 41C50 47 54 54 54.6 64"
        fill="none"
        stroke="#A06848"
        strokeWidth={0.5}
        opacity={0.8}
      />
      <circle cx={57} cy={56} r={1.5} fill={accent} stroke={ink} strokeWidth={0.3} />
      <circle cx={57} cy={56} r={0.55} fill={ink} />
      <path d="M35 42H71L70 45.6Q52 43.8 34.4 46Z" fill={ink} opacity={0.28} />
      {/* The padded lining that the crown rests on. */}
      <path
        d="M24 40.4C24.4 43.2 28.6 44.6 33 44.2Q52 41.6 70 43.6C74 44 76 42.6 76.4 40.4Z"
        fill={GOWN}
        stroke={ink}
        strokeWidth={0.35}
      />
      <QueenCrown suit={suit} velvet={GOWN} />

      {/* Linen between bodice and gown. */}
      <path
        d="M32 103L39 97.6 50 108 61 97.6 68 103V110L50 116 32 110Z"
        fill={panelFill}
        stroke={ink}
        strokeWidth={0.35}
      />
      <path
        d="M36 101V106M39 99V108M42 101V109M45 104V110M55 104V110M58 101V109M61 99V108M64 101V106"
        stroke={ink}
        strokeWidth={0.25}
        opacity={0.5}
      />
      <path d="M40 92L50 102 60 92 62 98 50 108 38 98Z" fill={accent} stroke={ink} strokeWidth={0.4} />
      <g fill={ink} opacity={0.55}>
        <circle cx={42} cy={95} r={0.4} />
        <circle cx={46} cy={99} r={0.4} />
        <circle cx={54} cy={99} r={0.4} />
        <circle cx={58} cy={95} r={0.4} />
        <circle cx={50} cy={103} r={0.45} />
      </g>
      <path
        d="M30 104Q35 103 40 108L50 112 60 108Q65 103 70 104Q73.4 114 72 124Q70 128 68 132H32Q30 128 28 124Q26.6 114 30 104Z"
        fill={GOWN}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path d={NECKLINE} fill="none" stroke={ink} strokeWidth={2} />
      <path d={NECKLINE} fill="none" stroke={accent} strokeWidth={1.3} />
      <path d={GOWN_LIGHT} fill="none" stroke="#94405A" strokeWidth={0.5} opacity={0.8} />
      <path d={GOWN_TONE + GOWN_TONE_RIGHT} fill="none" stroke={GOWN_SHADE} strokeWidth={0.42} />
      <path d="M50 112V132" stroke={GOWN_SHADE} strokeWidth={0.5} opacity={0.55} />
      <path d="M42 116V128M58 116V128M46 117V129M54 117V129" stroke={ink} strokeWidth={0.3} opacity={0.45} />
      <path d="M46 120L54 123M54 120L46 123M46 126L54 129M54 126L46 129" stroke={ink} strokeWidth={0.3} opacity={0.6} />
      <path
        d="M32 108Q34.4 118 33 128M67 108Q64.6 118 66 128"
        fill="none"
        stroke={ink}
        strokeWidth={0.28}
        opacity={0.5}
      />
      <path d="M32 128H68" stroke={accent} strokeWidth={0.5} opacity={0.7} />
      <SuitBadge suit={suit} shape="oval" x={50} y={118} size={11} />
      <Flower suit={suit} x={82} y={102}>
        <path
          d="M-12 4C-14 14 -13 24 -10 30H5C6 28 6 26 5 23.6L-4 22C-7 18 -8 10 -12 4Z"
          fill={GOWN}
          stroke={ink}
          strokeWidth={0.4}
        />
      </Flower>
      <Fist x={82} y={121.4} direction={-1} skin={skin} ink={ink} />
    </>
  )
}
