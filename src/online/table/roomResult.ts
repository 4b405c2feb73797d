import { isLeavePenaltyActive } from '../../economy/rewards/leaveGuard'
import { type MatchOutcome, matchOutcome } from '../../engine/rules/lifelines'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** The result of the match for the player on this seat. */
export function roomOutcome({ matchScore }: RoomPublicSnapshot, seat: SeatId): MatchOutcome {
  return matchScore ? matchOutcome({ A: matchScore.TeamA, B: matchScore.TeamB }, TEAM_OF_SEAT[seat]) : 'draw'
}

/**
 * Returns the number of humans at the table. Disconnected players count as well, although a bot plays for them. Players
 * who have left for good do not count.
 */
export const humanSeatCount = ({ players }: RoomPublicSnapshot) =>
  players.filter(({ isBot, hasLeft }) => !isBot && !hasLeft).length

/**
 * True if the host started while the player was not ready, and the player has made no move since. Leaving is free in
 * that case.
 */
export const wasStartedUnready = ({ players }: RoomPublicSnapshot, seat: SeatId) =>
  players.some(({ playerId, ready }) => playerId === seat && !ready)

/** True if leaving now would cost coins, because other humans are still playing. */
export const isLeavingCostly = (table: RoomPublicSnapshot, seat: SeatId) =>
  isLeavePenaltyActive({ phase: table.phase, humanSeatCount: humanSeatCount(table), matchEnded: false }) &&
  !wasStartedUnready(table, seat)

/**
 * Returns the account on this seat, but only if the same account is signed in on this page. Players who sign in during
 * a match finish it as guests: they earn no rewards and pay no penalty.
 */
export function accountAtSeat({ players }: RoomPublicSnapshot, seat: SeatId, owner: string | null): string | null {
  const isOwn = players.some((player) => player.playerId === seat && (player.authUserId === owner || player.isUnnamed))
  return isOwn ? owner : null
}
