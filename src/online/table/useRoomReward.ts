/*
 * Derives from each table snapshot whether the match is over, its outcome and how many hands are
 * finished. Two effects report this progress for a signed-in owner, one per change in finished
 * hands and one at the end of the match. The reward hook runs on every render and is held back by
 * its enabled flag until the match is over.
 */
import { useEffect } from 'react'
import { progressionActions } from '../../economy/progression/progressionActions'
import { type MatchRewardState, useMatchReward } from '../../economy/rewards/useMatchReward'
import type { SeatId } from '../../engine/rules/seats'
import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { countPrivateMatch } from '../missedMatch/missedMatches'
import { roomOutcome } from './roomResult'

/**
 * Claims the reward as soon as the match is over, and counts the match for missions and the season pass. `owner` is the
 * account that played; null for guests and spectators.
 */
export function useRoomReward(table: RoomPublicSnapshot, roomId: string, mySeat: SeatId, owner: string | null) {
  const isOver = table.phase === 'CLOSED' && isRoomMatchOver(table) && !table.abandoned
  const outcome = roomOutcome(table, mySeat)
  // A snapshot without a hand number counts as hand 1, which gives 0 finished hands until it is
  // scored.
  const hands = table.handNumber ?? 1
  // The current hand counts only once it is scored: hand 3 gives 2 while it is played and 3 in
  // CLOSED. If the match is abandoned in hand 3, it stays 2.
  const finishedHands = table.phase === 'CLOSED' && !table.abandoned ? hands : hands - 1

  useEffect(() => {
    const match = { mode: 'private', authState: 'signed', matchId: roomId, handsPlayed: finishedHands } as const
    if (owner) progressionActions.countHands(match)
  }, [owner, roomId, finishedHands])

  useEffect(() => {
    if (isOver && owner) countPrivateMatch(roomId, outcome, hands)
  }, [isOver, owner, outcome, roomId, hands])

  // Unlike isOver, enabled does not exclude an abandoned match. It is passed on with its own
  // matchType.
  const reward: MatchRewardState = useMatchReward({
    owner,
    matchId: roomId,
    mode: 'private',
    outcome,
    matchType: table.abandoned ? 'abandoned' : 'completed',
    handsPlayed: Math.max(0, hands - 1),
    enabled: table.phase === 'CLOSED' && isRoomMatchOver(table),
  })
  return reward
}
