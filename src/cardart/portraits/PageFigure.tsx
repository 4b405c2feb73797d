/*
 * Draws a young figure in a feathered cap from back to front. The cap and the side hair are
 * painted before the face, and the forelock after it, so that the hair frames the face and also
 * falls over the brow. The collar, tunic and clasp close the picture at the bottom. The cap is a
 * separate component with its own origin, but it takes its ids and palette from the figure, so
 * both use the same definitions.
 */
import { type EyeShape, PortraitEyes } from './PortraitEyes'
import { PortraitFace } from './PortraitFace'
import { PortraitJewel } from './PortraitJewel'
import { PortraitShoulders } from './PortraitShoulders'
import { PORTRAIT_INK as INK, type PortraitFigureProps } from './portraitPalettes'

/**
 * The irises sit at 48.2, slightly below the 48 given for the whites. Both glints lie 0.35 to the
 * left of their iris and 0.3 above it, so 44 becomes 43.65 and 56 becomes 55.65. When the eyes
 * move, these values have to be changed together, along with the lids and brows that the figure
 * draws itself.
 */
const EYES: EyeShape = {
  y: 48,
  white: [2.4, 1.7],
  iris: { r: 1.4, y: 48.2, xs: [44, 56] },
  pupil: 0.7,
  glint: { r: 0.36, y: 47.9, xs: [43.65, 55.65] },
}

/** Portrait of a young servant at court, who wears a soft cap with a feather. */
export function PageFigure({ ids, palette, eyeColor }: PortraitFigureProps) {
  // Only the tunic uses this gradient here. The collar above it has the flat uniform colour, which
  // sets the two apart. The gradient is partly transparent in its middle, so the shapes painted
  // behind the tunic show through a little.
  const uniform = `url(#${ids.uni})`
  // Fills the clasp across the chest. The jewel and two studs are painted after it at the same
  // height of 84, and would vanish beneath it if the order changed.
  const brass = `url(#${ids.brass})`
  return (
    <g strokeLinejoin="round">
      <PortraitShoulders palette={palette} />
      <Cap ids={ids} palette={palette} />
      <path
        d="M37 34 H63 C65.6 39 66 47 64.4 54 C62.6 56 61 55 61 52 V41 H39 V52 C39 55 37.4 56 35.6 54 C34 47 34.4 39 37 34 Z"
        fill={palette.hair}
        stroke={INK.outline}
        strokeWidth={0.4}
      />
      <path
        d="M36.6 39 Q35.4 46 36.6 53 M63.4 39 Q64.6 46 63.4 53"
        fill="none"
        stroke={palette.hairMid}
        strokeWidth={0.5}
        opacity={0.9}
      />
      <path
        d="M37.8 38 Q36.4 45 37.6 51 M62.6 40 Q63.4 45 62.6 50"
        fill="none"
        stroke={palette.hairHighlight}
        strokeWidth={0.35}
        opacity={0.8}
      />
      <PortraitFace ids={ids} palette={palette} cy={51} rx={13} ry={16} />
      {/* The forelock falls over the brow from under the cap. */}
      <path
        d="M38.6 43 C38.6 38.6 41 36 44 36 H60 C61.4 38 62 40.6 61.6 43.4 C59.6 40.6 57 39.6 54 40 C52.6 38.8 51 38.8 50 39.4 C47.6 41.4 44.6 40.4 42.6 41 C41 41.4 39.6 42 38.6 43 Z"
        fill={palette.hair}
        stroke={INK.outline}
        strokeWidth={0.35}
      />
      <path
        d="M41 40 Q44 37.6 48.4 38.4 M54 37.6 Q58 37.8 60 40"
        fill="none"
        stroke={palette.hairHighlight}
        strokeWidth={0.4}
        opacity={0.8}
      />
      <g fill="#e89090" opacity={0.4}>
        <ellipse cx={43} cy={55} rx={2.5} ry={1.5} />
        <ellipse cx={57} cy={55} rx={2.5} ry={1.5} />
      </g>
      <path d="M50 48 L51 56" stroke={palette.skinHighlight} strokeWidth={0.5} opacity={0.8} />
      <path
        d="M51.6 52.6 Q52.6 55 51.4 55.8 Q50.4 56.4 49.2 55.8"
        fill="none"
        stroke={palette.skinShade}
        strokeWidth={0.4}
        opacity={0.6}
      />
      <PortraitEyes shape={EYES} color={eyeColor} />
      <g fill="none" stroke={INK.outline} strokeLinecap="round">
        <path d="M41.4 47.4 Q44 45.3 46.6 47.6 M53.4 47.6 Q56 45.3 58.6 47.4" strokeWidth={0.5} />
        <path d="M41.4 45 Q44 43.2 46.8 44.4 M53.2 44.4 Q56 43.2 58.6 45" strokeWidth={0.7} />
      </g>
      <path
        d="M46.6 58.2 Q50 57.4 53.4 58.2 Q50 61.4 46.6 58.2 Z"
        fill={INK.lips}
        stroke={INK.outline}
        strokeWidth={0.25}
      />
      <path d="M48.2 59.4 Q50 60.2 51.8 59.4" fill="none" stroke={INK.lipsHighlight} strokeWidth={0.5} opacity={0.85} />
      <path d="M45.5 58 Q50 60.2 54.5 58" fill="none" stroke={INK.outline} strokeWidth={0.7} strokeLinecap="round" />
      <path d="M54.4 58 Q55.4 57.6 55.6 56.6" fill="none" stroke={INK.outline} strokeWidth={0.4} />
      <path
        d="M34 83 C33 75 39 70.6 44 69.6 Q50 77.6 56 69.6 C61 70.6 67 75 66 83 Z"
        fill={palette.uniform}
        stroke={INK.outline}
        strokeWidth={0.5}
      />
      <path
        d="M37 79 C38.4 75 41 73.4 43.4 72.6 M41 81 C42 77.6 45 76.4 48 77.4"
        fill="none"
        stroke={palette.uniformHighlight}
        strokeWidth={0.6}
        strokeLinecap="round"
        opacity={0.8}
      />
      <path d="M32 82 Q50 78 68 82 L72 96 H28 Z" fill={uniform} stroke={INK.outline} strokeWidth={0.55} />
      <path d="M40 82 Q50 79.6 60 82 L59 86 Q50 84.6 41 86 Z" fill={brass} stroke={INK.outline} strokeWidth={0.4} />
      <PortraitJewel cx={50} cy={84} r={1.1} palette={palette} gradientId={ids.jewel} />
      {[44, 56].map((x) => (
        <circle key={x} cx={x} cy={84} r={0.8} fill={palette.trim} stroke={INK.outline} strokeWidth={0.25} />
      ))}
      <path d="M38 86 L36 96 M62 86 L64 96" stroke={palette.uniformShade} strokeWidth={0.55} opacity={0.55} />
    </g>
  )
}

/**
 * Coordinates are relative to (50, 27). The cap leans to one side: its band runs from -19 to 23,
 * which is 31 to 73 in the portrait. The whole feather, its lighter half and the quill share the
 * points (15, 7) and (33, -24), so a change to either point must be made in all three paths. The
 * tip lands on (83, 3), beyond the circle of radius 46, so the clip path in Portrait trims it.
 */
function Cap({ ids, palette }: Pick<PortraitFigureProps, 'ids' | 'palette'>) {
  // The crown of the cap and the feather both use this gradient, and each spans its full range
  // from top to bottom. The darker fold and the highlights are separate paths with flat colours on
  // top, so they do not depend on it.
  const uniform = `url(#${ids.uni})`
  return (
    <g transform="translate(50 27)">
      <path
        d="M-19 7 C-22 -1 -19 -8 -12 -10 C-4 -15 6 -15 13 -12 C20 -9 24 -4 23 1 C23 5 21 8 19 9 H-19 Z"
        fill={uniform}
        stroke={INK.outline}
        strokeWidth={0.55}
      />
      <path
        d="M10 -12.6 C19 -10 23 -4 22.4 1 C21.6 5 20 7 18 7 C20 0 17 -7 10 -12.6 Z"
        fill={palette.uniformShade}
        opacity={0.6}
      />
      <path
        d="M-16 2 C-15 -6 -6 -11 4 -11.4 M-8 5 C-8 -1 -3 -6 3 -7.6 M5 5 C7 1 8 -3 7 -7"
        fill="none"
        stroke={palette.uniformHighlight}
        strokeWidth={0.6}
        strokeLinecap="round"
        opacity={0.85}
      />
      <rect
        x={-19}
        y={6.5}
        width={42}
        height={2.5}
        rx={0.6}
        fill={`url(#${ids.brass})`}
        stroke={INK.outline}
        strokeWidth={0.3}
      />
      <circle cx={-10} cy={7.8} r={0.7} fill={INK.brassLight} />
      <circle cx={10} cy={7.8} r={0.7} fill={INK.brassLight} />
      <PortraitJewel cx={-2} cy={7.8} r={1} palette={palette} gradientId={ids.jewel} />
      <g stroke={INK.outline}>
        <path d="M15 7 C10 -4 14 -18 33 -24 C37 -16 34 -4 26 2 C22 5 18 6 15 7 Z" fill={uniform} strokeWidth={0.4} />
        <path
          d="M15 7 C12 -5 17 -17 33 -24 C30 -14 25 -4 15 7 Z"
          fill={palette.uniformHighlight}
          strokeWidth={0.35}
          opacity={0.95}
        />
      </g>
      <path d="M15 7 C18 -5 24 -15 33 -24" fill="none" stroke={palette.trim} strokeWidth={0.5} opacity={0.85} />
    </g>
  )
}
