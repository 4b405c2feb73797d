import { secondsUntil } from '../match/matchDraft'
import { bidderTarget, defenderThreshold } from '../rules/handOutcome'
import { otherTeam, teamFromId } from '../rules/seats'
import type { RoomPublicSnapshot } from '../wire/roomSnapshots'
import { pointsByVisibility } from './roomTrick'
import type { CardView, TableScorecard } from './tableView'

const CLOSED_TRUMP_ID = 'trump-closed'

/**
 * Returns the card that stands for the trump suit on the scorecard. It is always an ace, because the server sends only
 * the suit.
 */
function trumpCardOf({ trumpRevealed, trumpSuit }: RoomPublicSnapshot): CardView {
  return trumpRevealed && trumpSuit
    ? { id: `trump-${trumpSuit}`, suit: trumpSuit, rank: 'A' }
    : { id: CLOSED_TRUMP_ID, suit: 'spades', rank: 'A' }
}

/** Returns whether the scorecard knows the exact trump card, only its suit, or neither. */
export function trumpKnowledge({ trumpCard: { id } }: Pick<TableScorecard, 'trumpCard'>): 'card' | 'suit' | 'nothing' {
  if (id === CLOSED_TRUMP_ID) return 'nothing'
  return id.startsWith('trump-') ? 'suit' : 'card'
}

export function isRoomMatchOver({ matchScore }: RoomPublicSnapshot): boolean {
  return matchScore !== undefined && (matchScore.TeamA <= 0 || matchScore.TeamB <= 0)
}

/**
 * Builds the scorecard of a hand. The server determines the winner, because players do not see all face-down cards. If
 * an older server does not name the winner, the visible points decide.
 */
export function buildRoomScorecard(
  snapshot: RoomPublicSnapshot,
  teamAPoints: number,
  teamBPoints: number,
  nowMs = Date.now(),
): TableScorecard | null {
  const { finalBidder, finalBidValue, finalBidTeam, handResult, scorecardDeadlineMs } = snapshot
  if (!finalBidder || !finalBidValue || !finalBidTeam) return null
  const bidders = teamFromId(finalBidTeam)
  const opponents = otherTeam(bidders)
  const points = { A: teamAPoints, B: teamBPoints }
  const bidderPoints = pointsByVisibility(snapshot, bidders)
  const opponentPoints = pointsByVisibility(snapshot, opponents)
  const isMade = points[bidders] >= bidderTarget(finalBidValue)
  return {
    bidder: finalBidder,
    bidValue: finalBidValue,
    trumpCard: trumpCardOf(snapshot),
    bidderTeamPoints: points[bidders],
    opponentTeamPoints: points[opponents],
    bidderTeamOpenPoints: bidderPoints.open,
    bidderTeamClosedPoints: bidderPoints.closed,
    opponentTeamOpenPoints: opponentPoints.open,
    opponentTeamClosedPoints: opponentPoints.closed,
    handWinnerTeam: handResult ? teamFromId(handResult.winnerTeam) : isMade ? bidders : opponents,
    bidderTeamTarget: bidderTarget(finalBidValue),
    opponentDefeatThreshold: Math.max(0, defenderThreshold(finalBidValue)),
    countdownSeconds: secondsUntil(scorecardDeadlineMs ?? nowMs, nowMs),
    isMatchOver: isRoomMatchOver(snapshot),
    endedEarly: handResult?.endedEarly,
  }
}
