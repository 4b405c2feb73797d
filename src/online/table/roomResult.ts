import { isLeavePenaltyActive } from '../../economy/rewards/leaveGuard'
import { type MatchOutcome, matchOutcome } from '../../engine/rules/lifelines'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** How the match stands for the player on this seat. */
export function roomOutcome({ matchScore }: RoomPublicSnapshot, seat: SeatId): MatchOutcome {
  return matchScore ? matchOutcome({ A: matchScore.TeamA, B: matchScore.TeamB }, TEAM_OF_SEAT[seat]) : 'draw'
}

/** A seat that a computer player holds for its person still counts, until the person has left for good. */
export const humanSeatCount = ({ players }: RoomPublicSnapshot) =>
  players.filter(({ isBot, hasLeft }) => !isBot && !hasLeft).length

/** The host began while the player was not ready, and the player has done nothing since. The table charges nobody for that. */
export const isTakenAlong = ({ players }: RoomPublicSnapshot, seat: SeatId) =>
  players.some(({ playerId, ready }) => playerId === seat && !ready)

/** Leaving now would let other people down, and costs coins. */
export const isLeavingCostly = (table: RoomPublicSnapshot, seat: SeatId) =>
  isLeavePenaltyActive({ phase: table.phase, humanSeatCount: humanSeatCount(table), matchEnded: false }) &&
  !isTakenAlong(table, seat)

/**
 * The account that the table knows on this seat, if it is the one here. Whoever signs in during a match goes on as a guest:
 * nothing is paid, and leaving costs no coins.
 */
export function accountAtSeat({ players }: RoomPublicSnapshot, seat: SeatId, owner: string | null): string | null {
  const isOwn = players.some((player) => player.playerId === seat && (player.authUserId === owner || player.isUnnamed))
  return isOwn ? owner : null
}
