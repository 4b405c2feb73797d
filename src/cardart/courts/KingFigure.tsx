/*
 * Paints the king as a stack of shapes in figure coordinates, from the ermine cape at the back to
 * the hand on the sceptre at the front. The hair lies behind the face, and the lock over the
 * temple and the crown lie on top of it. Collar and robe follow, so that they cover the lower ends
 * of hair and beard. The constants hold outlines that are painted more than once and the fine
 * lines and rhombi that decorate them.
 */
import type { SuitArt } from './courtArt'
import { interpolatedCurves, rhombi } from './engraving'
import { Fist } from './Fist'
import { KingCrown } from './KingCrown'
import { COURT_SKINS, ProfileFace } from './ProfileFace'
import { Sceptre } from './Sceptre'
import { SuitBadge } from './SuitBadge'
import { SuitIcon } from './SuitIcon'

const ROBE = '#7A2828'
const ROBE_SHADE = '#4A1414'

const HAIR_COLOR = '#5C4632'
/**
 * The back hair, an open path. Filling closes it by a straight line from (50, 80) to (50, 32), but
 * the stroke leaves that line out, and the face is painted over the place.
 */
const HAIR =
  'M50 32C40 31 31.6 36 30.4 46C29.4 55 33.6 61 32 69C30.4 77 28.6 84 31 91C32 95 31.6 98 30 100C36 100.6 42 99 45.6 94C48.6 90 50 86 50 80'
/**
 * Open for the same reason. The fill appends 'L43 84 45 39Z' to close the lock, and the stroke
 * follows just the edge towards the face.
 */
const HAIRLINE =
  'M60.4 40C60 43.6 58 46.4 57 50C56.4 52.6 56.4 54.6 56 57.4C54.6 55.6 52 56 51.2 58.4C50.4 61 51.6 64.6 50.6 68C50 74 49.6 80 46 88'
const TEMPLE_TONE = interpolatedCurves([58, 41, 56, 46, 53.6, 48, 53.6, 52.6], [48, 41, 47.6, 50, 47, 64, 45.4, 82], 5)
/**
 * Tails of the ermine, placed by hand on the cape. They are painted right after it, so hair and
 * robe can overlap them.
 */
const ERMINE = rhombi(
  [
    [24, 104],
    [27.6, 98.6],
    [79, 98],
    [83.4, 103],
    [70, 93.6],
  ],
  1.2,
  2.6,
)

const HAIR_TONE = interpolatedCurves([46, 42, 38, 52, 45, 72, 42, 96], [34, 44, 30, 58, 36, 74, 34, 97], 7)
/**
 * Folds on the left side of the robe. Those on the right have their own constant, because the robe
 * isn't symmetrical, and both are joined into one path when painted.
 */
const ROBE_TONE = interpolatedCurves([40, 101, 44, 108, 46, 120, 46, 131], [30, 99, 33, 108, 35, 120, 36, 131], 7)
const ROBE_TONE_RIGHT = interpolatedCurves(
  [84, 104, 85, 112, 86, 122, 87, 131],
  [78, 102, 78, 112, 78, 122, 79, 131],
  6,
)

/**
 * The trim runs just inside the upper edge of the robe, for example through (50, 111) where the
 * robe has (50, 110), so both have to change together. An ink stroke of 2.2 under an accent stroke
 * of 1.4 leaves an edge of 0.4 on both sides.
 */
const ROBE_EDGE =
  'M18.8 104.6C22.4 99 29 96 35.6 98C41.6 100 45.6 105 50 111Q64 109 76 101C80.6 101 83.4 102.4 85.2 104.8'
const ROBE_LIGHT = 'M29 100Q24.6 108 25 120M47.6 110Q49 120 48.4 131M55 112V131M74.6 104Q75.6 116 75 131'
/**
 * Three rows of four rhombi, with the middle row shifted by 3: the first column is at x = 27 for y
 * = 107 and 119, and at x = 30 for y = 113. They are painted before the trim and the badge, which
 * may cover some of them.
 */
const BROCADE = rhombi(
  [107, 113, 119].flatMap((y, row) => [27, 39, 74, 82].map((x) => [x + (row % 2) * 3, y] as const)),
  1.5,
  2.4,
)

export function KingFigure({ suit }: { suit: SuitArt }) {
  const { accent, ink, panelFill } = suit
  // Needed for the hand alone. The face finds the same colours through its rank, so the two have
  // to name the same rank.
  const skin = COURT_SKINS.K
  // Sceptre and fist share x = 18, and the fist is painted last so that the fingers lie over the
  // staff. The sleeve is passed to the sceptre as children, with coordinates near zero instead of
  // figure coordinates. The face gets a beard of length 26, which puts its lower edge at about y =
  // 56 + 32 = 88, and the accent collar is painted over that area afterwards.
  return (
    <>
      {/* An ermine cape behind hair and beard, so that the head rests on shoulders. */}
      <path d="M19 114C20 98 33 91 44 87H64C75 90 84 98 86 114Z" fill={panelFill} stroke={ink} strokeWidth={0.4} />
      <path d={ERMINE} fill={ink} />
      <path d={HAIR} fill={HAIR_COLOR} />
      <path d={HAIR} fill="none" stroke={ink} strokeWidth={0.35} />
      <path d={HAIR_TONE} fill="none" stroke="#3A2C1F" strokeWidth={0.32} opacity={0.7} />
      <path
        d="M35 46C32 56 38 64 35.4 74C33.6 82 34 88 35 95M40 44C36.4 54 43 64 40 76C38 84 39 90 39.6 96"
        fill="none"
        stroke="#8A7660"
        strokeWidth={0.55}
        opacity={0.8}
      />
      <ProfileFace cy={56} direction={-1} ink={ink} mature beard beardLength={26} rank="K" />
      {/* The lock over the temple runs behind the ear into the hair. */}
      <path d={`${HAIRLINE}L43 84 45 39Z`} fill={HAIR_COLOR} />
      <path d={HAIRLINE} fill="none" stroke={ink} strokeWidth={0.35} />
      <path d={TEMPLE_TONE} fill="none" stroke="#3A2C1F" strokeWidth={0.32} opacity={0.8} />
      <path
        d="M55.6 41C54 46 50.4 50 49.4 57C48.6 64 48.4 72 46.6 80"
        fill="none"
        stroke="#8A7660"
        strokeWidth={0.55}
        opacity={0.8}
      />
      <path d="M34 39.6H61.4C63.4 40.8 64.8 42.4 65.6 44.4Q50 42 32 43.8Z" fill={ink} opacity={0.3} />
      <KingCrown suit={suit} />

      <path d="M44 90Q58 96 72 96L76 104Q62 107 50 104Z" fill={accent} stroke={ink} strokeWidth={0.4} />
      <path d="M46 92Q60 97.4 72 97" fill="none" stroke={ink} strokeWidth={0.3} opacity={0.4} />
      <path
        d={rhombi([
          [52, 99.5],
          [62, 100.5],
          [70, 101.5],
        ])}
        fill={ink}
      />

      <path
        d="M18 104C22 98 29 95 36 97C42 99 46 104 50 110Q64 108 76 100C81 100 84 101.4 86 104Q88.6 118 88 132H22Q18.6 118 18 104Z"
        fill={ROBE}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path d={ROBE_LIGHT} fill="none" stroke="#B4553F" strokeWidth={0.5} opacity={0.7} />
      <path d={ROBE_TONE + ROBE_TONE_RIGHT} fill="none" stroke={ROBE_SHADE} strokeWidth={0.42} />
      <path d="M50 110V132" stroke={ROBE_SHADE} strokeWidth={0.6} opacity={0.5} />
      <SuitIcon suit={suit} x={32} y={118} size={6} opacity={0.25} />
      <SuitIcon suit={suit} x={68} y={118} size={6} opacity={0.25} />
      <path d={BROCADE} fill={accent} opacity={0.55} />
      <path d={ROBE_EDGE} fill="none" stroke={ink} strokeWidth={2.2} />
      <path d={ROBE_EDGE} fill="none" stroke={accent} strokeWidth={1.4} />
      <path d="M26 112L24 128M78 112L80 128" stroke={ink} strokeWidth={0.3} opacity={0.4} />
      <path d="M18 126H88" stroke={accent} strokeWidth={0.5} opacity={0.7} />
      <path
        d="M24 108Q21 118 22 130M33 109Q31 120 30 130M66 110Q69 120 68 130M77 108Q80 118 78 130"
        fill="none"
        stroke={ink}
        strokeWidth={0.32}
        opacity={0.5}
      />
      <path
        d={rhombi([
          [28, 129.5],
          [46, 129.5],
          [64, 129.5],
          [82, 129.5],
        ])}
        fill={ink}
        opacity={0.7}
      />
      <SuitBadge suit={suit} shape="shield" x={62} y={114} size={12.5} />
      <Sceptre suit={suit} x={18} y={112}>
        <path d="M-4.6 10C-6 14 -5.6 17 -5 20H10C11 16 9.6 12 6.4 9Z" fill={ROBE} stroke={ink} strokeWidth={0.4} />
        <path d="M-4.8 10.4Q1 13.4 6.6 9.2L7.6 12Q1 16.6 -5.2 13.6Z" fill={panelFill} stroke={ink} strokeWidth={0.35} />
        <path
          d={rhombi(
            [
              [-2.4, 12.8],
              [1.4, 13.2],
              [5, 11.6],
            ],
            0.9,
            1.6,
          )}
          fill={ink}
        />
      </Sceptre>
      <Fist x={18} y={119} direction={1} skin={skin} ink={ink} />
    </>
  )
}
