import type { TablePosition } from '../../engine/view/tableView'

/** A point on the artboard, in pixels from its top left corner. */
export interface TablePoint {
  readonly x: number
  readonly y: number
}
type PerPosition = Readonly<Record<TablePosition, TablePoint>>

/** The layout of the table has this fixed size and is scaled as a whole. */
export const ARTBOARD_WIDTH = 932
export const ARTBOARD_HEIGHT = 430

export const HAND_CARD_WIDTH = 106
export const HAND_CARD_HEIGHT = 148
export const TRICK_CARD_WIDTH = 61
export const FLIGHT_CARD_WIDTH = 51
export const FAN_RADIUS = 360

/** The centre of each player's hand on the artboard, where the animations of dealt and played cards start. */
export const SEAT_ANCHORS: PerPosition = {
  bottom: { x: 466, y: 312 },
  top: { x: 466, y: 88 },
  left: { x: 94, y: 201 },
  right: { x: 838, y: 201 },
}

/** Where the animation of a revealed trump card starts. */
export const REVEAL_CENTRE: TablePoint = { x: 647, y: 215 }

/** The area in the centre of the table where played cards lie. */
export const TRICK_AREA = { x: 304, y: 124, width: 324, height: 182 } as const
/** The centre of each player's card in the current trick. */
export const TRICK_SLOTS: PerPosition = {
  bottom: { x: 466, y: 233 },
  top: { x: 466, y: 160 },
  left: { x: 384, y: 215 },
  right: { x: 548, y: 215 },
}

/** The centre of each player's pile of captured cards. */
export const COLLECT_TARGETS: PerPosition = {
  bottom: { x: 204, y: 365 },
  top: { x: 562, y: 49 },
  left: { x: 188, y: 215 },
  right: { x: 744, y: 215 },
}

export const TRICK_LANDING_MS = 460

/** Pointer movements shorter than this, in screen pixels, count as a tap and not as a drag. */
export const DRAG_START_PX = 8
