import type { TablePosition } from '../../engine/view/tableView'
import { releasePositionOf } from '../hand/playedCardPosition'
import { SEAT_ANCHORS, TRICK_CARD_WIDTH, TRICK_SLOTS } from '../stage/tableGeometry'

/** The rotation of a played card in degrees, by the position of its player. */
export const SLOT_ROTATION: Readonly<Record<TablePosition, number>> = { bottom: 0, top: 180, left: 90, right: -90 }

/** The start of a card's animation, relative to its place in the trick. */
export interface TrickFlight {
  readonly dx: number
  readonly dy: number
  readonly turn: number
  readonly scale: number
}

/**
 * Returns the start of a played card's animation. The local player's card starts where it was released, all others at
 * their player's seat.
 */
export function flightStart(cardId: string, position: TablePosition, isClosed: boolean): TrickFlight {
  const slot = TRICK_SLOTS[position]
  const releasePosition = position === 'bottom' ? releasePositionOf(cardId, isClosed) : null
  if (releasePosition) {
    const { x, y, width, angle } = releasePosition
    return { dx: x - slot.x, dy: y - slot.y, turn: angle, scale: width / TRICK_CARD_WIDTH }
  }
  const seatPosition = SEAT_ANCHORS[position]
  return { dx: seatPosition.x - slot.x, dy: seatPosition.y - slot.y, turn: position === 'left' ? -24 : 24, scale: 0.8 }
}
