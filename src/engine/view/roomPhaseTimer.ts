import { BIDDING_WINDOW_SECONDS, ONLINE_MATCH_SETTINGS, TRUMP_CHOICE_SECONDS } from '../match/matchSettings'
import type { SeatId } from '../rules/seats'
import { INVALID_HAND_WIRE_TYPE, type RoomPublicSnapshot } from '../wire/roomSnapshots'

export interface RoomPhaseTimer {
  readonly deadlineMs: number
  readonly totalSec: number
  /** The seats at which a running countdown is shown. */
  readonly ringScope: 'none' | 'all-active' | SeatId
}

const TYPES_WITH_LONG_NOTICE: readonly string[] = [
  INVALID_HAND_WIRE_TYPE.D2,
  INVALID_HAND_WIRE_TYPE.D3,
  INVALID_HAND_WIRE_TYPE.D5,
]

function playingTimer({ trickClearDeadlineMs, turnTimeout, currentTrick }: RoomPublicSnapshot): RoomPhaseTimer | null {
  if (trickClearDeadlineMs) return { deadlineMs: trickClearDeadlineMs, totalSec: 3, ringScope: 'none' }
  if (!turnTimeout) return null
  const ringScope = currentTrick?.turn ?? turnTimeout.expectedPlayerId
  return { deadlineMs: turnTimeout.deadlineMs, totalSec: ONLINE_MATCH_SETTINGS.turnSeconds, ringScope }
}

export function roomPhaseTimer(snapshot: RoomPublicSnapshot): RoomPhaseTimer | null {
  const { phase, askTimingWindow, openTrumpDecisionDeadlineMs, scorecardDeadlineMs, invalidHandDeadlineMs } = snapshot
  if (phase === 'PLAYING') return playingTimer(snapshot)
  if (phase === 'FIRST_ASKING_COMPLETE' && openTrumpDecisionDeadlineMs) {
    const ringScope = snapshot.trumpOwner ?? snapshot.finalBidder ?? 'none'
    return { deadlineMs: openTrumpDecisionDeadlineMs, totalSec: TRUMP_CHOICE_SECONDS, ringScope }
  }
  if (askTimingWindow) {
    const totalSec = BIDDING_WINDOW_SECONDS[askTimingWindow.phase] ?? 15
    return { deadlineMs: askTimingWindow.deadlineMs, totalSec, ringScope: 'all-active' }
  }
  if (phase === 'CLOSED' && scorecardDeadlineMs) {
    return { deadlineMs: scorecardDeadlineMs, totalSec: 10, ringScope: 'none' }
  }
  if (phase === 'INVALID_HAND' && invalidHandDeadlineMs) {
    const totalSec = TYPES_WITH_LONG_NOTICE.includes(snapshot.invalidHandInfo?.type ?? '') ? 15 : 10
    return { deadlineMs: invalidHandDeadlineMs, totalSec, ringScope: 'none' }
  }
  return null
}
