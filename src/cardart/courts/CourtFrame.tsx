/*
 * Draws the framed panel behind a court figure in three parts that share one set of ids and one
 * palette. The definitions register gradients and a pattern under the ids, and the frame and its
 * ornaments look them up through url(#id), so the three parts need the same ids within one
 * document. The frame stacks rectangles from the outside inwards, and the ornaments overlap its
 * edges. Coordinates are relative to the middle of the panel, so the caller has to move the parent
 * group to the middle of the card.
 */
import { CourtJewel } from './CourtJewel'
import { type CourtArtIds, type CourtPalette, OUTLINE } from './courtArt'

interface CourtFrameProps {
  /**
   * An id is looked up in the whole document, so cards with different palettes need different ids.
   * Otherwise one card would take its gradients from another.
   */
  ids: CourtArtIds
  palette: CourtPalette
}

/**
 * The gradients scale with the shape they fill, while the pattern repeats in tiles of 28 user
 * units. The small dots lie on the edges of the tile, which clips them to halves: the dot at x =
 * 28 is completed by the one at x = 0 in the next tile. A dot has to move together with its
 * partner on the opposite edge.
 */
export function CourtDefs({ ids, palette }: CourtFrameProps) {
  return (
    <defs>
      <linearGradient id={ids.trim} x1="0" y1="0" x2="0" y2="1">
        <stop offset="0%" stopColor={palette.trimLight} />
        <stop offset="40%" stopColor={palette.trim} />
        <stop offset="100%" stopColor={palette.trimShade} />
      </linearGradient>
      <radialGradient id={ids.jewel} cx="35%" cy="30%" r="75%">
        <stop offset="0%" stopColor={palette.accentGlow} />
        <stop offset="55%" stopColor={palette.accent} />
        <stop offset="100%" stopColor="#0a0410" />
      </radialGradient>
      <radialGradient id={ids.bg} cx="50%" cy="50%" r="70%">
        <stop offset="0%" stopColor="#fff4d8" />
        <stop offset="80%" stopColor="#e8d4a0" />
        <stop offset="100%" stopColor="#c8b074" />
      </radialGradient>
      <pattern id={ids.damask} width={28} height={28} patternUnits="userSpaceOnUse">
        <path d="M14 4L24 14 14 24 4 14Z" fill="none" stroke={palette.accent} strokeWidth={0.5} opacity={0.18} />
        <circle cx={14} cy={14} r={1.2} fill={palette.accent} opacity={0.22} />
        <g fill={palette.accent} opacity={0.18}>
          <circle cy={14} r={0.7} />
          <circle cx={28} cy={14} r={0.7} />
          <circle cx={14} r={0.7} />
          <circle cx={14} cy={28} r={0.7} />
        </g>
      </pattern>
    </defs>
  )
}

/**
 * The frame of the panel, centred at (0, 0). Its ornaments are a separate component, because a glow is painted between
 * frame and ornaments.
 */
export function CourtFrame({ ids, palette }: CourtFrameProps) {
  // Two rectangles share this geometry, because a shape takes one fill and the pattern has to lie
  // over the gradient. From the outside, the half widths are 208, 204, 196, 192 and 184. The last
  // matches the box in which CourtCardArt places the figure.
  const panel = { x: -184, y: -344, width: 368, height: 688, rx: 8 }
  return (
    <>
      <rect
        x={-208}
        y={-368}
        width={416}
        height={736}
        rx={18}
        fill={`url(#${ids.trim})`}
        stroke={OUTLINE}
        strokeWidth={1.6}
      />
      <rect
        x={-204}
        y={-364}
        width={408}
        height={728}
        rx={14}
        fill="none"
        stroke={palette.trimLight}
        strokeWidth={0.6}
        opacity={0.7}
      />
      <rect x={-196} y={-356} width={392} height={712} rx={12} fill={palette.cape} stroke={OUTLINE} strokeWidth={0.9} />
      <rect
        x={-192}
        y={-352}
        width={384}
        height={704}
        rx={10}
        fill="none"
        stroke={palette.trimLight}
        strokeWidth={0.45}
        opacity={0.65}
      />
      <rect {...panel} fill={`url(#${ids.bg})`} stroke={OUTLINE} strokeWidth={0.6} />
      <rect {...panel} fill={`url(#${ids.damask})`} />
    </>
  )
}

/**
 * The bracket is drawn for the upper left corner and mirrored into the others, at the corners of
 * the rectangle filled with the cape colour. With 'translate(196 -356) scale(-1 1)', the point
 * (14, 0) lands at (182, -356). The strings also serve as React keys, so they must differ.
 */
const CORNERS = [
  '',
  'translate(196 -356) scale(-1 1)',
  'translate(-196 356) scale(1 -1)',
  'translate(196 356) scale(-1 -1)',
]

/** Ornaments of the frame: crests at the top and bottom, and brackets in the corners. */
export function CourtFrameOrnaments({ ids, palette }: CourtFrameProps) {
  return (
    <>
      <Crest ids={ids} palette={palette} direction={1} />
      <Crest ids={ids} palette={palette} direction={-1} />
      {CORNERS.map((transform) => (
        <g key={transform} transform={transform || 'translate(-196 -356)'}>
          <path
            d="M0 0H14Q11.5 2 11 4.5Q10 10 4.5 11Q2 11.5 0 14Z"
            fill={`url(#${ids.trim})`}
            stroke={OUTLINE}
            strokeWidth={0.6}
          />
          <path d="M1.6 11V1.6H11" fill="none" stroke={palette.trimLight} strokeWidth={0.4} opacity={0.7} />
          <circle cx={6} cy={6} r={1.6} fill={`url(#${ids.jewel})`} stroke={OUTLINE} strokeWidth={0.3} />
        </g>
      ))}
    </>
  )
}

/**
 * Ornament in the middle of the frame's upper (`direction` = 1) or lower (`direction` = -1) edge. The jewels are not
 * mirrored, because the light comes from the same side at both edges.
 */
function Crest({ ids, palette, direction }: CourtFrameProps & { direction: 1 | -1 }) {
  // The group sits at y = -370 or 370, two units outside the frame. The large shape is flipped by
  // a scale, but the other parts multiply their y by the direction instead: the jewel lands at y =
  // -376 above and 376 below, with its highlight at the upper left in both places.
  return (
    <g transform={`translate(0 ${-370 * direction})`}>
      <path
        transform={`scale(1 ${direction})`}
        d="M-48 0C-42 -1 -37 -4 -34 -9C-31 -13 -25 -14 -21 -10C-19 -16 -9 -17 0 -21C9 -17 19 -16 21 -10C25 -14 31 -13 34 -9C37 -4 42 -1 48 0C38 4 24 3 14 2.4Q6 2 0 4.5Q-6 2 -14 2.4C-24 3 -38 4 -48 0Z"
        fill={`url(#${ids.trim})`}
        stroke={OUTLINE}
        strokeWidth={1}
        strokeLinejoin="round"
      />
      <path
        d={`M-42 ${-2 * direction}Q0 ${-10 * direction} 42 ${-2 * direction}`}
        fill="none"
        stroke={palette.trimLight}
        strokeWidth={0.6}
        opacity={0.75}
      />
      <circle cx={-22} cy={-2 * direction} r={1.6} fill={palette.trimShade} />
      <circle cx={22} cy={-2 * direction} r={1.6} fill={palette.trimShade} />
      <CourtJewel cx={0} cy={-6 * direction} r={4.5} gradientId={ids.jewel} glow={palette.accentGlow} />
    </g>
  )
}
