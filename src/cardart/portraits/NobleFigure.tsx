/*
 * Draws a long-haired figure with a coronet from back to front. The hair behind the head and the
 * two side locks come before the face, so the face covers their inner edges, and the fringe, eyes
 * and mouth are painted on top of it. The coronet then hides the top of the hair, and the robe
 * covers the locks where they reach the chest. Facial details use fixed coordinates, so moving the
 * face means moving them too.
 */
import { type EyeShape, PortraitEyes } from './PortraitEyes'
import { PortraitFace } from './PortraitFace'
import { PortraitJewel } from './PortraitJewel'
import { PortraitShoulders } from './PortraitShoulders'
import { PORTRAIT_INK as INK, type PortraitFigureProps } from './portraitPalettes'

/**
 * The irises mirror each other around the centre line at 50, since 44.2 + 55.8 = 100. The glints
 * do not: both sit 0.35 to the left of and 0.35 above the centre of their iris, as if lit from the
 * upper left. The lids and brows are separate paths in the figure and do not follow a change made
 * here.
 */
const EYES: EyeShape = {
  y: 46.5,
  white: [2.4, 1.55],
  iris: { r: 1.35, y: 46.5, xs: [44.2, 55.8] },
  pupil: 0.65,
  glint: { r: 0.32, y: 46.15, xs: [43.85, 55.45] },
}

/**
 * Each row is x, y and radius, relative to the coronet's origin at (50, 26), so the first jewel
 * lands on (50, 19). The rows at ±7 sit in the dips of the outline, and the others sit below its
 * points. The x value also serves as the React key and must stay unique.
 */
const CORONET_JEWELS = [
  [0, -7, 1.8],
  [-7, -1, 1],
  [7, -1, 1],
  [-12, -3.5, 0.85],
  [12, -3.5, 0.85],
] as const

/** Portrait of a noble with long hair, a brass coronet and a jewelled robe. */
export function NobleFigure({ ids, palette, eyeColor }: PortraitFigureProps) {
  // The coronet, its band and the collar share this gradient. It runs from top to bottom of each
  // shape separately, so each has its own light upper edge and dark lower edge.
  const brass = `url(#${ids.brass})`
  // The jewels on the coronet and the robe differ only in position and radius, so the props they
  // have in common are spread from here.
  const jewel = { palette, gradientId: ids.jewel }
  return (
    <g strokeLinejoin="round">
      <PortraitShoulders palette={palette} />
      <path
        d="M29 50 C28 36 32.4 29.4 38 27 H62 C67.6 29.4 72 36 71 50 Z"
        fill={palette.hair}
        stroke={INK.outline}
        strokeWidth={0.45}
      />
      <HairLock {...palette} />
      <HairLock {...palette} transform="matrix(-1 0 0 1 100 0)" />
      <PortraitFace ids={ids} palette={palette} cy={50} rx={14} ry={17} />
      <path
        d="M37 41.5 C37.4 37.6 38 36 38 36 C41 33.6 45 33 50 33 C55 33 59 33.6 62 36 C62 36 62.6 37.6 63 41.5 C60.6 38.4 56.5 36.6 50.8 36.2 Q50 34.8 49.2 36.2 C43.5 36.6 39.4 38.4 37 41.5 Z"
        fill={palette.hair}
        stroke={INK.outline}
        strokeWidth={0.4}
      />
      <path
        d="M39.6 37 Q43.5 34.6 48.6 34.6"
        fill="none"
        stroke={palette.hairHighlight}
        strokeWidth={0.45}
        opacity={0.75}
      />
      <g fill="#e88090" opacity={0.45}>
        <ellipse cx={42} cy={54} rx={3.2} ry={2} />
        <ellipse cx={58} cy={54} rx={3.2} ry={2} />
      </g>
      <path d="M50 47 L51 55" stroke={palette.skinHighlight} strokeWidth={0.6} opacity={0.8} />
      <path
        d="M51.2 48.5 Q52 52.5 52.4 54 Q51.6 56 49 55.2"
        fill="none"
        stroke={palette.skinShade}
        strokeWidth={0.4}
        opacity={0.65}
      />
      <PortraitEyes shape={EYES} color={eyeColor} />
      <g fill="none" stroke={INK.outline} strokeLinecap="round">
        <path d="M41.2 46.2 Q43.8 43.9 46.8 46.4 M53.2 46.4 Q56.2 43.9 58.8 46.2" strokeWidth={0.7} />
        <path d="M40.8 42.6 Q43.8 40.8 47.2 42.4 M52.8 42.4 Q56.2 40.8 59.2 42.6" strokeWidth={0.85} />
      </g>
      <path
        d="M45.5 56.8 Q48 55.3 50 56.2 Q52 55.3 54.5 56.8 Q50 60.2 45.5 56.8 Z"
        fill={INK.lips}
        stroke={INK.outline}
        strokeWidth={0.35}
      />
      <path d="M47.6 57.9 Q50 58.9 52.4 57.9" fill="none" stroke={INK.lipsHighlight} strokeWidth={0.5} opacity={0.85} />
      <path d="M45.8 56.9 Q50 57.5 54.2 56.9" fill="none" stroke={INK.outline} strokeWidth={0.3} opacity={0.7} />
      {[34, 66].map((x) => (
        <g key={x}>
          <circle cx={x} cy={56} r={1.3} fill={INK.eyeWhite} stroke={INK.outline} strokeWidth={0.3} />
          <circle cx={x - 0.35} cy={55.6} r={0.45} fill="#fff" />
        </g>
      ))}
      <g transform="translate(50 26)">
        <path
          d="M-18 0.8 C-16.5 -2 -14 -4.5 -12 -7 C-10 -5 -9 -3 -7 -1 C-5.6 -2 -4.2 -3.4 -3 -5 L0 -12 L3 -5 C4.2 -3.4 5.6 -2 7 -1 C9 -3 10 -5 12 -7 C14 -4.5 16.5 -2 18 0.8 Z"
          fill={brass}
          stroke={INK.outline}
          strokeWidth={0.45}
        />
        <rect x={-18} width={36} height={3.2} rx={1.2} fill={brass} stroke={INK.outline} strokeWidth={0.4} />
        <rect x={-18} y={2.4} width={36} height={0.8} fill={INK.brassDark} opacity={0.5} />
        {CORONET_JEWELS.map(([cx, cy, r]) => (
          <PortraitJewel key={cx} cx={cx} cy={cy} r={r} {...jewel} />
        ))}
        <path d="M-16 0.6 H16" stroke={INK.brassLight} strokeWidth={0.45} opacity={0.85} />
      </g>
      <path
        d="M26 80 Q38 77 50 70 Q62 77 74 80 V96 H26 Z"
        fill={`url(#${ids.uni})`}
        stroke={INK.outline}
        strokeWidth={0.55}
      />
      <path
        d="M26 80 Q38 77 50 70 Q62 77 74 80 L70 82.5 Q60 80 50 73 Q40 80 30 82.5 Z"
        fill={brass}
        stroke={INK.outline}
        strokeWidth={0.4}
      />
      <path
        d="M30 84 Q41 81.5 50 75 Q59 81.5 70 84"
        fill="none"
        stroke={palette.trimShade}
        strokeWidth={0.45}
        opacity={0.85}
      />
      <path d="M50 76 V82" stroke={palette.trim} strokeWidth={0.6} />
      <circle cx={50} cy={77} r={0.5} fill={palette.trimHighlight} />
      <circle cx={50} cy={79} r={0.5} fill={palette.trimHighlight} />
      <PortraitJewel cx={50} cy={84} r={2} {...jewel} />
      <path d="M36 84 L38 96 M64 84 L62 96" stroke={palette.uniformShade} strokeWidth={0.6} opacity={0.55} />
    </g>
  )
}

/**
 * The field names match those of the palette, because the figure spreads its whole palette into
 * the component. Renaming one here breaks that link.
 */
interface HairLockProps {
  hair: string
  hairMid: string
  hairHighlight: string
  transform?: string
}

/**
 * The shape is drawn once, for the left side. The figure adds a second copy with a matrix that
 * maps x to 100 - x, so the lock that starts at 38 on the left starts at 62 on the right. Two
 * paler layers lie on the base shape, and they are mirrored along with it because the transform is
 * on the group.
 */
function HairLock({ hair, hairMid, hairHighlight, transform }: HairLockProps) {
  return (
    <g transform={transform}>
      <path
        d="M38 36 C30 37 26.5 45 27 54 C27.4 62 29.5 66 27 73 C25 79 23.4 85 26.5 90 C32 90 37 86 37.6 79 C38.2 72 35.4 66 36 58 C36.5 50 38 42 38 36 Z"
        fill={hair}
        stroke={INK.outline}
        strokeWidth={0.45}
      />
      <path
        d="M35.6 40 C31 44 29.6 50 30 56 C30.4 63 32.4 67 30.6 74 C29.4 79 28 84 29.4 87.4 C33 85 34.8 80 34.6 75 C34.2 68 32.6 63 33 56 C33.4 50 35 45 35.6 40 Z"
        fill={hairMid}
        opacity={0.95}
      />
      <g fill="none" stroke={hairHighlight} strokeLinecap="round">
        <path d="M34 42 C29.5 49 29.6 57 31 63 C32 69 29.4 76 28.4 84" strokeWidth={0.55} opacity={0.85} />
        <path d="M35 46 C32 53 32.6 60 33.6 66 C34.4 73 33 79 31 84" strokeWidth={0.4} opacity={0.7} />
      </g>
    </g>
  )
}
