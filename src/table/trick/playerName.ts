import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'

/** Returns how screen readers name the player on a seat. */
export function playerName(seats: readonly TableSeat[], id: SeatId): string {
  const seat = seats.find((player) => player.id === id)
  return seat?.isLocalPlayer ? 'You' : seat?.name || id
}

/** Returns the announcement at the start of a match. Other players see who sits opposite them. */
export const teamsText = (partner: string, opponents: readonly string[]): string =>
  `Your partner is ${partner}, your opponents are ${opponents.join(' and ')}`
