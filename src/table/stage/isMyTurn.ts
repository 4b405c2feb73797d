import type { TableView } from '../../engine/view/tableView'

/** True if the local player has to play a card. */
export function isMyTurn({ phase, seats }: Pick<TableView, 'phase' | 'seats'>): boolean {
  return phase === 'PLAYING' && seats.some((seat) => seat.isLocalPlayer && seat.isActive)
}
