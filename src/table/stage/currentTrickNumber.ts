import type { TableView } from '../../engine/view/tableView'

export const TRICKS_PER_HAND = 8

/** Returns the number of the current trick, starting at 1; 0 before the first card of a hand. */
export function currentTrickNumber({ seats, trick }: Pick<TableView, 'seats' | 'trick'>): number {
  const captured = seats.reduce((sum, seat) => sum + seat.capturedTrickCount, 0)
  return Math.min(TRICKS_PER_HAND, captured + (trick.length > 0 ? 1 : 0))
}
