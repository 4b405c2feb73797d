/*
 * Paints the veteran as a stack of SVG shapes in which later shapes cover earlier ones: cloak,
 * helm, side hair, face, helm rim, eyes, beard and uniform. Apart from the helm, everything is
 * drawn directly in the coordinates of the surrounding SVG, with the figure centred on x 50. The
 * palette gives the team and skin colours, and the style gives the hair and beard tones. The
 * gradients for helm, uniform and jewel are referred to by id, so their definitions must be in the
 * same page or image.
 */
import { type EyeShape, PortraitEyes } from './PortraitEyes'
import { PortraitFace } from './PortraitFace'
import { PortraitJewel } from './PortraitJewel'
import { PortraitShoulders } from './PortraitShoulders'
import { PORTRAIT_INK as INK, type PortraitFigureProps } from './portraitPalettes'
import type { PortraitStyle } from './portraitStyles'

/**
 * Each iris sits 0.2 nearer to the nose than the centre of its white (44.2 against 44, 55.8
 * against 56). Both glints lie 0.3 to the left of their iris and 0.25 above it, because the light
 * comes from the upper left; mirroring them would break that. The iris radius of 1 stays below the
 * white's half height of 1.15, so the iris does not spill over the lids.
 */
const EYES: EyeShape = {
  y: 48,
  white: [2.2, 1.15],
  iris: { r: 1, y: 48, xs: [44.2, 55.8] },
  pupil: 0.55,
  glint: { r: 0.25, y: 47.75, xs: [43.9, 55.5] },
}

/** Portrait of an old soldier with a battered open helmet, a scar and a full grey beard. */
export function VeteranFigure({ ids, palette, eyeColor, style }: PortraitFigureProps) {
  // The hair beside the face takes its colours from the beard and not from the palette's hair, so
  // the two match. The middle tone is skipped here, as only `Beard` needs it.
  const [dark, , light] = style.beard
  // The order of the children matters. The face spans y 35 to 67 and covers the lower middle of
  // the helm, so the rim and its shadow are drawn again after the face. The jewel at y 34 is
  // centred on the helm's band, which runs from y 32 to 36. The beard comes after the face because
  // it has to hide the chin at y 67 and most of the neck.
  return (
    <g strokeLinejoin="round">
      <PortraitShoulders palette={palette} />
      <Helm ids={ids} palette={palette} />
      <g fill={dark} stroke={INK.outline} strokeWidth={0.4}>
        <path d="M33 38 C31.4 46 31.6 54 34 62 L40 60 L38 40 Z" />
        <path d="M67 38 C68.6 46 68.4 54 66 62 L60 60 L62 40 Z" />
      </g>
      <PortraitFace ids={ids} palette={palette} cy={51} rx={13.5} ry={16} />
      <path
        d="M34 42 Q32.8 50 34.6 57 M66 42 Q67.2 50 65.4 57"
        fill="none"
        stroke={light}
        strokeWidth={0.55}
        opacity={0.85}
      />
      {/* The shadow of the helm's rim on the forehead. */}
      <path
        d="M37.6 45 C38 38.6 43 35.4 50 35.4 C57 35.4 62 38.6 62.4 45 C60 40.4 56 38.6 50 38.6 C44 38.6 40 40.4 37.6 45 Z"
        fill={INK.outline}
        opacity={0.32}
      />
      <g fill="none" strokeLinecap="round">
        <path d="M36.8 47 C37 39.4 42.6 35 50 35 C57.4 35 63 39.4 63.2 47" stroke={INK.outline} strokeWidth={2} />
        <path d="M36.8 47 C37 39.4 42.6 35 50 35 C57.4 35 63 39.4 63.2 47" stroke={palette.trim} strokeWidth={1.2} />
      </g>
      <PortraitJewel cx={50} cy={34} r={1.7} palette={palette} gradientId={ids.jewel} />
      <path d="M52 42 L56 38" stroke="#8a5a30" strokeWidth={1} strokeLinecap="round" />
      <path d="M52.2 41.8 L55.8 38.2" stroke={palette.skinHighlight} strokeWidth={0.45} opacity={0.85} />
      <path
        d="M41 47 L39.5 46.5 M41 49 H39.5 M59 47 L60.5 46.5 M59 49 H60.5"
        stroke={palette.skinShade}
        strokeWidth={0.4}
        opacity={0.6}
      />
      <path
        d="M51.4 48 Q52.8 52 53 54 Q51.6 55.8 48.4 54.8"
        fill="none"
        stroke={palette.skinShade}
        strokeWidth={0.55}
      />
      <PortraitEyes shape={EYES} color={eyeColor} />
      <path
        d="M41.8 49.6 Q44 50.8 46.4 49.6 M53.6 49.6 Q56 50.8 58.2 49.6"
        fill="none"
        stroke={palette.skinShade}
        strokeWidth={0.4}
        opacity={0.6}
      />
      <path d="M41 44.8 L47 45.4 M53 45.4 L59 44.8" stroke="#5e4216" strokeWidth={0.55} opacity={0.55} />
      <g fill="none" stroke={INK.outline} strokeLinecap="round">
        <path d="M41.6 47.5 Q44 46.3 46.4 47.7 M53.6 47.7 Q56 46.3 58.4 47.5" strokeWidth={0.5} />
        <path d="M40.6 43.6 Q43.6 42 47.4 44.2 M52.6 44.2 Q56.4 42 59.4 43.6" strokeWidth={1.05} />
      </g>
      <Beard tones={style.beard} />
      <path
        d="M30 82 Q34 79 38 79 Q44 86 50 86 Q56 86 62 79 Q66 79 70 82 L72 96 H28 Z"
        fill={`url(#${ids.uni})`}
        stroke={INK.outline}
        strokeWidth={0.55}
      />
      <path d="M50 86 V96" stroke={palette.trim} strokeWidth={1.1} />
      <g fill="none" stroke={palette.trim} opacity={0.85}>
        <circle cx={50} cy={90} r={2.2} strokeWidth={0.55} />
        <path d="M50 88.4 V91.6 M48.4 90 H51.6" strokeWidth={0.5} />
      </g>
      {[32, 68].map((x) => (
        <circle key={x} cx={x} cy={84} r={1.4} fill={palette.trim} stroke={INK.outline} strokeWidth={0.3} />
      ))}
    </g>
  )
}

/**
 * Builds the beard from dark to light: an outlined dark silhouette, a smaller middle tone inside
 * it, then thin light strands. The moustache repeats dark and middle on top, so it must stay last
 * to overlap the beard. The strands on the left are stronger than the one on the right, and only
 * the left half of the moustache has a highlight, in keeping with the light. There is no
 * transform, so the paths fit only a face placed as in `VeteranFigure`.
 */
function Beard({ tones: [dark, middle, light] }: { tones: PortraitStyle['beard'] }) {
  return (
    <>
      <path
        d="M36.6 54 C36 62 36 68 39 74 C42 79 46 81.4 50 81.6 C54 81.4 58 79 61 74 C64 68 64 62 63.4 54 C61.6 58 59 60 56 60 H44 C41 60 38.4 58 36.6 54 Z"
        fill={dark}
        stroke={INK.outline}
        strokeWidth={0.5}
      />
      <path
        d="M39 61 C39 68 41.4 75 50 79 C56 76 59.6 70 60.4 62 C57 64 53 64.6 50 64.6 C46 64.6 42 63.6 39 61 Z"
        fill={middle}
        opacity={0.95}
      />
      <g fill="none" stroke={light} strokeLinecap="round">
        <path d="M41.6 64 Q42.4 70 47 75.6" strokeWidth={0.5} opacity={0.9} />
        <path d="M46.4 66 Q46.6 72 49.6 77" strokeWidth={0.5} opacity={0.9} />
        <path d="M55 65.6 Q54.6 71 51.6 76" strokeWidth={0.4} opacity={0.7} />
      </g>
      <path
        d="M50 56 C47 54.6 43 56 41 60.6 C43.4 62.4 48 61.8 50 59.4 C52 61.8 56.6 62.4 59 60.6 C57 56 53 54.6 50 56 Z"
        fill={dark}
        stroke={INK.outline}
        strokeWidth={0.4}
      />
      <path
        d="M49.4 57 C46.6 56.4 44 57.6 42.6 60 C45 61 48 60.4 49.4 58.4 Z M50.6 57 C53.4 56.4 56 57.6 57.4 60 C55 61 52 60.4 50.6 58.4 Z"
        fill={middle}
      />
      <path d="M48.6 57.4 Q45.4 57.2 43.6 59.4" fill="none" stroke={light} strokeWidth={0.4} opacity={0.85} />
    </>
  )
}

/**
 * Drawn around its own origin and moved by (50, 30): the top at (0, -15) lands on (50, 15), and
 * the lower edge at y 14 lands on 44. That edge reaches below the top of the face at 35, so the
 * helm has to be painted before the face. The shell uses a gradient, and only the band shows the
 * team's trim colour.
 */
function Helm({ ids, palette }: Pick<PortraitFigureProps, 'ids' | 'palette'>) {
  return (
    <g transform="translate(50 30)">
      <path
        d="M-19 11 C-20 -6 -11 -15 0 -15 C11 -15 20 -6 19 11 L15 14 H-15 Z"
        fill={`url(#${ids.helm})`}
        stroke={INK.outline}
        strokeWidth={0.65}
      />
      <path d="M7 -13 C15 -9 18.6 -1 18.2 10.6 L15 13 C16 2 13.4 -7 7 -13 Z" fill={INK.brassDark} opacity={0.35} />
      <path
        d="M-15.6 -3 Q-9 -13 0 -13.2 Q8 -13 13 -6"
        fill="none"
        stroke={INK.brassLight}
        strokeWidth={0.5}
        opacity={0.85}
      />
      <path d="M15 -6 Q18 1 17 9" fill="none" stroke={INK.brassDark} strokeWidth={0.7} opacity={0.6} />
      <path d="M-17 2 H17 L15 6 H-15 Z" fill={palette.trim} stroke={INK.outline} strokeWidth={0.4} />
      <path d="M-13 4 H-9 M-5 4 H-2 M2 4 H5 M9 4 H13" stroke={INK.brassDark} strokeWidth={0.35} />
      <path d="M11 -8 L14 -10 L12 -7 Z" fill={INK.outline} opacity={0.9} />
      <path d="M-12 -3 L-14 -2" stroke={INK.outline} strokeWidth={0.55} opacity={0.7} />
    </g>
  )
}
