/*
 * Settles a finished hand by comparing the points of the bidder's team with the bid and adjusting
 * the life points. `scoreHand` first builds the resolved hand, then overrides its phase and adds a
 * winner if those life points end the match, so `lastHandResult` is filled in either way.
 */
import { otherTeam } from '../../engine/rules/seats'
import { isKestaniContractMade } from '../rules/bids'
import { applyKestaniLifeLoss, isKestaniMatchOver } from '../rules/lifePoints'
import { kestaniTeamLetter } from '../rules/seats'
import { kestaniTeamHandPoints } from '../rules/tricks'
import type { KestaniMatchState } from './matchState'

export function scoreHand(state: KestaniMatchState): KestaniMatchState {
  const { currentBid, trump, completedTricks, trickWinners } = state
  if (!currentBid || !trump) throw new Error('scoreHand: no bid/trump')
  const { bidder, value: finalBid } = currentBid
  const bidderTeam = kestaniTeamLetter(bidder)
  const pointsOf = (team: typeof bidderTeam) => kestaniTeamHandPoints({ completedTricks, trickWinners, team })
  const bidderTeamPoints = pointsOf(bidderTeam)
  const bidderWon = isKestaniContractMade(finalBid, bidderTeamPoints)
  const matchPoints = applyKestaniLifeLoss(state.matchPoints, bidderTeam, finalBid, bidderWon)
  const stateAfterHand: KestaniMatchState = {
    ...state,
    phase: 'HAND_RESOLVED',
    matchPoints,
    lastHandResult: {
      bidder,
      bidderTeam,
      finalBid,
      trumpSuit: trump.suit,
      trumpMode: trump.mode,
      bidderTeamPoints,
      opponentTeamPoints: pointsOf(otherTeam(bidderTeam)),
      bidderWon,
      lastTrickWinner: trickWinners[trickWinners.length - 1],
      invalidHand: null,
    },
  }
  if (!isKestaniMatchOver(matchPoints)) return stateAfterHand
  // Testing team A is enough to name the winner: with A at 0 or below it is B, otherwise A.
  return { ...stateAfterHand, phase: 'MATCH_OVER', matchWinnerTeam: matchPoints.A <= 0 ? 'B' : 'A' }
}
