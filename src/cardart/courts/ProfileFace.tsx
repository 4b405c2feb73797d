/*
 * Draws a head in profile, with age, beard and skin chosen by the props. The paths describe a face
 * that looks to the left, and a single transform on the group places it and mirrors it if needed.
 * Skin and shadows come first, then eye, nose, mouth and ear, and finally the beard, which covers
 * the jaw. Hair and headgear are left to the figures, which paint them over the open back of the
 * head.
 */
import { type CourtRank, HIGHLIGHT_CREAM, RED_SUITS_FACE_INK, SUIT_ART } from './courtArt'
import { interpolatedCurves } from './engraving'

export interface CourtSkin {
  skin: string
  shade: string
  light: string
  lips: string
}

export const COURT_SKINS: Record<CourtRank, CourtSkin> = {
  K: { skin: '#DEC0A0', shade: '#B89770', light: '#F5DEC0', lips: '#9B4A3A' },
  Q: { skin: '#E8D3B5', shade: '#C5A580', light: '#F5DEC0', lips: '#9B4A3A' },
  J: { skin: '#EDD0B3', shade: '#C9A578', light: '#FFE9D0', lips: '#A24A3A' },
}

/**
 * Taken from hearts whatever the suit of the card, so beard and earring keep one colour across the
 * suits.
 */
const ACCENT = SUIT_ART.H.accent

interface ProfileFaceProps {
  /**
   * Height of the origin of the paths in figure coordinates. The horizontal position is fixed at x
   * = 50.
   */
  cy: number
  /** Direction in which the face looks: 1 is left, -1 is right. */
  direction: 1 | -1
  ink: string
  /**
   * Gives the heaviest eyebrow and takes precedence over the youthful width: 0.95 if mature,
   * otherwise 0.85 for a jack and 0.7 for other ranks.
   */
  mature: boolean
  beard: boolean
  /**
   * Has an effect only together with the beard.
   */
  beardLength?: number
  rank: CourtRank
}

/* The following paths show a face that looks to the left. (0, 0) is the middle of the back of the head. */
const PROFILE_PATH =
  'M0 -18C-4 -18.6 -7.4 -18.2 -10 -17C-14 -15 -16.4 -11.4 -16.9 -7.6C-17.1 -5.6 -16.7 -3.6 -17 -2' +
  'C-17.3 -.4 -18.2 .8 -19 2C-20.2 4 -22.4 5.4 -23 7C-23.3 8.5 -21 9.2 -18 9C-18.1 9.9 -18.3 10.5 -18.9 11' +
  'C-20 11.6 -20.5 12.2 -19.9 12.6C-19.4 12.9 -18.6 12.8 -18.1 12.9C-19.4 13 -20 13.6 -19.4 14.2' +
  'C-18.8 14.8 -17.2 14.4 -17 15C-16.9 16.2 -18.9 16.8 -19 19C-19 21.4 -17.2 22.6 -14.8 23.2C-12 24 -9.4 24.4 -7 25'

/** Throat and neck, which are in the shadow of the jaw. */
const THROAT_PATH =
  'M-14.4 23.1C-10.2 22.4 -5.6 18.4 -3 10.2C-1 14.6 4 16.4 7.2 15C6.6 22 3 29.6 -2.6 31C-5 31.2 -6.8 29.6 -7 25C-9.4 24.4 -12 24 -14.4 23.1Z'
/**
 * Fine lines on the throat. They are skipped along with the throat's shadow when there is a beard.
 */
const THROAT_TONE = interpolatedCurves([-10, 23, -6, 22.6, -1.6, 18, 1, 16], [-6, 29.6, -2, 29.4, 3, 25, 6, 20], 7)
const TEMPLE_TONE = interpolatedCurves([-7, -8, -6, -5, -5.4, -1, -5.6, 2], [-3.6, -10, -3, -6, -2.6, -2, -3, 1], 4)

export function ProfileFace(props: ProfileFaceProps) {
  const { cy, direction, mature, beard, beardLength = 25, rank } = props
  // The ink of hearts is replaced by a separate ink for faces. The comparison is by value, so any
  // suit with that same ink gets the replacement, and other inks pass through unchanged.
  const ink = props.ink === SUIT_ART.H.ink ? RED_SUITS_FACE_INK : props.ink
  const { skin, shade, light, lips } = COURT_SKINS[rank]
  // Depends on the rank, not on the mature flag, so the two can be combined. A jack gets an
  // earring in any case, but the accent spot at the throat also requires that he is neither mature
  // nor bearded.
  const young = rank === 'J'
  // The scale is applied before the translation, so the face is mirrored about its own origin and
  // stays at x = 50. With cy = 54, the tip of the nose at (-23, 7) lands at (27, 61) for direction
  // 1 and at (73, 61) for direction -1.
  return (
    <g transform={`translate(50 ${cy}) scale(${direction} 1)`} fill="none">
      {/* The filled path is closed, but the outline is not, because a line at the back would separate the face from
          the head. */}
      <path d={`${PROFILE_PATH}H0Z`} fill={skin} />
      <path d={PROFILE_PATH} stroke={ink} strokeWidth={0.5} />
      <path
        d="M-9 -16C-13.6 -14 -15.8 -10 -16 -7C-13 -8.4 -9.6 -8.4 -7 -9C-6.6 -12 -7 -14.6 -9 -16ZM-16.2 1C-13 2.8 -9.6 2.6 -6.6 .8C-7.4 5 -11 7.8 -15.4 7.4C-17.2 6 -17.4 3 -16.2 1Z"
        fill={light}
        opacity={0.55}
      />
      <path d="M-5 5C-6 11 -9.6 17.4 -16 21.8C-10.6 22.4 -5.4 18.6 -3 10Z" fill={shade} opacity={0.32} />
      {!beard && (
        <>
          <path d={THROAT_PATH} fill={shade} opacity={0.6} />
          <path d={THROAT_TONE} stroke={ink} strokeWidth={0.22} opacity={0.4} />
        </>
      )}
      <path d={TEMPLE_TONE} stroke={shade} strokeWidth={0.3} opacity={0.85} />
      <path d="M-15.6 22.6C-10.6 22.4 -5.4 18.6 -3 10" stroke={shade} strokeWidth={0.45} opacity={0.65} />

      <path d="M-16 -3.6C-14.6 -5.4 -11.6 -5.4 -10 -3.2" stroke={shade} strokeWidth={0.35} opacity={0.7} />
      <ellipse cx={-13} cy={-3} rx={1.5} ry={0.8} fill="#fff" stroke={ink} strokeWidth={0.5} />
      <ellipse cx={-13} cy={-3} rx={0.8} ry={0.65} fill={ink} />
      <circle cx={-13.3} cy={-3.2} r={0.22} fill="#fff" opacity={0.95} />
      <path d="M-15.5 -3.7Q-13 -5.1 -10.5 -3.5" stroke={ink} strokeWidth={young ? 0.55 : 0.45} />
      <path d="M-16.5 -6.5Q-13.4 -8.5 -9.5 -6.3" stroke={ink} strokeWidth={mature ? 0.95 : young ? 0.85 : 0.7} />
      <path d="M-15.8 -8Q-13 -9.6 -10 -8" stroke={shade} strokeWidth={0.3} opacity={0.5} />
      <path d="M-14.8 -1.4Q-12.8 -.6 -10.8 -1.8" stroke={shade} strokeWidth={0.3} opacity={0.8} />

      <ellipse cx={-20} cy={5.5} rx={0.7} ry={0.4} fill={ink} opacity={0.6} transform="rotate(25 -20 5.5)" />
      <path
        d="M-16.6 -1C-17 2 -18.4 4 -18.6 6.4C-18.4 7.6 -17.6 8 -16.8 8.2"
        stroke={shade}
        strokeWidth={0.4}
        opacity={0.8}
      />
      <g stroke={lips} opacity={0.85}>
        <path d="M-20.3 12Q-18.6 10.6 -17 11.4" strokeWidth={0.6} />
        <path d="M-19.8 13.3Q-18.4 13.9 -17 12.5" strokeWidth={0.5} />
      </g>
      <path d="M-18.8 15.2Q-17.6 15.6 -16.6 14.8" stroke={shade} strokeWidth={0.35} />
      <path d="M-16 19Q-13 22 -9 22" stroke={shade} strokeWidth={0.3} opacity={0.7} />

      <path
        d="M-2.2 2C-4.4 1.2 -5.4 3 -4.8 5C-4.4 6.6 -3.8 8 -2.6 8C-1.6 7.8 -1.4 3 -2.2 2Z"
        fill={skin}
        stroke={ink}
        strokeWidth={0.32}
      />
      <path d="M-2.6 3.2Q-4 3 -3.8 4.8Q-2.8 5 -3 6.6" stroke={shade} strokeWidth={0.35} />
      {young && (
        <>
          <circle cx={-3} cy={8.5} r={0.55} fill={ACCENT} stroke={ink} strokeWidth={0.2} />
          <circle cx={-3.15} cy={8.35} r={0.18} fill={HIGHLIGHT_CREAM} />
        </>
      )}
      {young && !mature && !beard && (
        <>
          <ellipse cx={-15} cy={21} rx={1} ry={1.5} fill={ACCENT} opacity={0.85} />
          <circle cx={-15.3} cy={20.5} r={0.3} fill={HIGHLIGHT_CREAM} />
        </>
      )}
      {beard && <Beard ink={ink} length={beardLength} />}
    </g>
  )
}

/**
 * Tone lines and strands have fixed coordinates and don't follow the length of the beard. After a
 * larger change of the length they have to be redrawn to fit.
 */
const BEARD_TONE = interpolatedCurves(
  [-18, 19, -19, 24, -15.6, 28, -12.8, 33.6],
  [-1.8, 12, 0.4, 20, -3, 26, -5.4, 31.6],
  10,
)
const BEARD_STRANDS =
  'M-16.4 19C-17.4 25 -14.4 28 -12.6 33M-12.6 18C-14 25 -11.4 29 -10.6 34.6M-8.6 17C-9 24 -7.6 29 -8.4 35M-4.6 13C-4 21 -4.6 28 -6 33'

function Beard({ ink, length }: { ink: string; length: number }) {
  // Moves just the lower edge of the outline: a length of 26 gives 32, and the edge runs through y
  // = 32.4, 32.6 and 32. The sides are fixed down to y = 27.6, so a length below about 22 would
  // lift the edge above them and fold the outline.
  const beardEnd = length + 6
  // The moustache and the pointed tip are painted before the beard, so the tip shows only where it
  // reaches below the beard's edge.
  return (
    <>
      <path
        d="M-17.2 9.8C-13.6 9 -10.4 11.4 -7.4 12C-10.4 14.6 -14.4 13.8 -17.4 11.8C-19.6 13.8 -23.4 13.6 -25 10C-22.6 11.4 -20.6 9 -17.2 9.8Z"
        fill={ink}
        fillOpacity={0.85}
        stroke={ink}
        strokeWidth={0.55}
      />
      <path d="M-17 11Q-12 14 -7 12" stroke={ink} strokeWidth={0.5} opacity={0.85} />
      <path d="M-15 33L-12 38 -8 34V31H-15Z" fill={ACCENT} stroke={ink} strokeWidth={0.4} />
      <path
        d={
          `M-19 17C-21.2 20 -20.8 25 -18.6 27.6C-18.8 30.4 -16.6 ${beardEnd + 0.6} -14 ${beardEnd + 0.4}C-12.4 ${beardEnd + 2.6} -8.8 ${beardEnd + 2.6} -7.4 ${beardEnd + 0.6}` +
          `C-5.8 ${beardEnd + 1} -4 ${beardEnd + 0.8} -3 ${beardEnd}C.4 29 2 23 .2 17C-.8 13 -2 10 -3.8 9C-5.4 7.6 -5.8 4 -6 1C-7.8 5 -7.4 12.4 -11 15.8C-14 17.4 -16.6 15.4 -19 17Z`
        }
        fill={ACCENT}
        stroke={ink}
        strokeWidth={0.4}
      />
      <path d={BEARD_TONE} stroke="#A8741E" strokeWidth={0.3} opacity={0.8} />
      <path d="M-18.4 23Q-9 28.4 -.2 21" stroke={ink} strokeWidth={0.4} opacity={0.35} />
      <path d={BEARD_STRANDS} stroke={ink} strokeWidth={0.3} opacity={0.55} />
    </>
  )
}
