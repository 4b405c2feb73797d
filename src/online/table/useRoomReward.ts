import { type MatchRewardState, useMatchReward } from '../../economy/rewards/useMatchReward'
import type { SeatId } from '../../engine/rules/seats'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { roomOutcome } from './roomResult'

/** What the match has earned, asked for as soon as it is over. */
export function useRoomReward(table: RoomPublicSnapshot, roomId: string, mySeat: SeatId, owner: string | null) {
  const reward: MatchRewardState = useMatchReward({
    owner,
    matchId: roomId,
    mode: 'private',
    outcome: roomOutcome(table, mySeat),
    matchType: table.abandoned ? 'abandoned' : 'completed',
    handsPlayed: Math.max(0, (table.handNumber ?? 1) - 1),
    enabled: table.phase === 'CLOSED' && isRoomMatchOver(table),
  })
  return reward
}
