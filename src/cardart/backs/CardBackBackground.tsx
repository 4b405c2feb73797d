/*
 * Supplies the layers common to the classic back and the catalogue backs. Both callers put
 * CardBackBackground before the motif and CardBackOutline after it, so the outline is painted
 * last. Neither component knows the theme, because the caller resolves the fills and passes them
 * in `defs`.
 */
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH, type CardDetail } from '../cardBox'

const CARD_RECT = { width: CARD_BOX_WIDTH, height: CARD_BOX_HEIGHT, rx: 42 }

export type CardBackBackgroundFills = {
  readonly field: string
  readonly damask: string
  readonly damaskOpacity: number
  readonly shine: string
  readonly shadow: string
  readonly metal: string
}

/** The parts that all card backs share behind their central motif: background, fabric, light and frames. */
export function CardBackBackground({ defs, detail }: { defs: CardBackBackgroundFills; detail: CardDetail }) {
  // Plain detail leaves out the damask layer. The frames come after the shadow, so it does not
  // darken them.
  return (
    <>
      <rect {...CARD_RECT} fill={defs.field} />
      {detail !== 'plain' && <rect {...CARD_RECT} fill={defs.damask} opacity={defs.damaskOpacity} />}
      <rect {...CARD_RECT} fill={defs.shine} />
      <rect {...CARD_RECT} fill={defs.shadow} />
      <g fill="none" stroke={defs.metal}>
        <rect x={22} y={22} width={656} height={936} rx={32} strokeWidth={6} />
        <rect x={44} y={44} width={612} height={892} rx={22} strokeWidth={1.4} opacity={0.55} />
      </g>
    </>
  )
}

/**
 * Inset by 2 with a stroke of 3, the outline ends 0.5 units inside the edge of the box.
 */
export function CardBackOutline() {
  return <rect x={2} y={2} width={696} height={976} rx={42} fill="none" stroke="rgba(0,0,0,0.6)" strokeWidth={3} />
}
