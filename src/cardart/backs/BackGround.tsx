/*
 * Draws the full-size layers and frames of a card back, and separately its dark outline, in the
 * coordinates of the card box. Neither component keeps state, and the fills arrive as ready-made
 * strings in `paints`.
 */
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH, type CardDetail } from '../cardBox'

/**
 * Shared by the full-size layers so that their edges and rounded corners coincide.
 */
const CARD = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, rx: 42 }

export type BackGroundPaints = {
  readonly field: string
  readonly damask: string
  readonly damaskOpacity: number
  readonly shine: string
  readonly shadow: string
  readonly metal: string
}

/** The parts that all card backs share behind their central motif: background, fabric, light and frames. */
export function BackGround({ paints, detail }: { paints: BackGroundPaints; detail: CardDetail }) {
  // SVG paints later elements on top, so the shine and shadow fall on the fabric but not on the
  // metal frames.
  return (
    <>
      <rect {...CARD} fill={paints.field} />
      {detail !== 'plain' && <rect {...CARD} fill={paints.damask} opacity={paints.damaskOpacity} />}
      <rect {...CARD} fill={paints.shine} />
      <rect {...CARD} fill={paints.shadow} />
      <g fill="none" stroke={paints.metal}>
        <rect x={22} y={22} width={656} height={936} rx={32} strokeWidth={6} />
        <rect x={44} y={44} width={612} height={892} rx={22} strokeWidth={1.4} opacity={0.55} />
      </g>
    </>
  )
}

/**
 * The inset of 2 keeps the stroke inside the box, since half of its width, 1.5, lies outside the
 * rectangle.
 */
export function BackRim() {
  return <rect x={2} y={2} width={696} height={976} rx={42} fill="none" stroke="rgba(0,0,0,0.6)" strokeWidth={3} />
}
