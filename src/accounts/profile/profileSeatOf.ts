import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'
import type { PlayerProfileSeat } from './PlayerProfileSheet'

/** Returns the data for the profile dialog of a tapped seat, or null if no seat is tapped. */
export function profileSeatOf(seats: readonly TableSeat[], tappedSeat: SeatId | null): PlayerProfileSeat | null {
  const seat = seats.find(({ id }) => id === tappedSeat)
  if (!seat) return null
  const { id, name, avatarUrl, initial, team, isDealer, isLeader, isLocalPlayer, isBot, botTier, authUserId } = seat
  return {
    ...{ seatId: id, initial, team, isDealer, isLeader, isLocalPlayer, isBot },
    displayName: name || id,
    avatarUrl: avatarUrl ?? null,
    botTier: botTier ?? null,
    authUserId: authUserId ?? null,
  }
}
