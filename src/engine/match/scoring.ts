import { CARD_POINTS } from '../rules/cards'
import { bidderTarget, type EarlyHandEnd, evaluateEarlyHandEnd } from '../rules/handOutcome'
import { applyLifelineLoss, isMatchOver } from '../rules/lifelines'
import { nextSeat, otherTeam, TEAM_OF_SEAT, type Team } from '../rules/seats'
import { teamTrickPoints } from '../rules/trickPoints'
import { startHand } from './deal'
import { enterPhase, type MatchDraft, schedule, timeAfter } from './matchDraft'
import { SCORECARD_MS } from './matchSettings'
import type { LocalBid, MatchState } from './matchState'

const TRICKS_PER_HAND = 8

/** Returns the highest bid; after the bidding this is the bid that is played. */
export function highestBid(match: Readonly<MatchState>): LocalBid | null {
  return match.highBid ?? match.firstBid
}

/** Returns the points that each team has won in this hand, split into cards played face up and face down. */
export function capturedPoints(match: Readonly<MatchState>) {
  const tricks = match.completedTricks.map(({ winner, cards }) => ({
    winnerTeam: TEAM_OF_SEAT[winner],
    cards: cards.map(({ card, closed }) => ({ rank: card.rank, closed })),
  }))
  return teamTrickPoints(tricks, CARD_POINTS)
}

export function isHandPlayedOut(match: Readonly<MatchState>): boolean {
  return match.completedTricks.length === TRICKS_PER_HAND
}

/** Returns the result of a hand that is decided before its last card is played; null if both teams can still win. */
export function earlyOutcome(match: Readonly<MatchState>): EarlyHandEnd | null {
  const { P1, P2, P3, P4 } = match.hands
  const earlyResult = evaluateEarlyHandEnd({
    finalBid: highestBid(match)?.value,
    biddingTeam: match.trump && TEAM_OF_SEAT[match.trump.owner],
    completedTricks: match.completedTricks,
    unplayedCards: [...P1, ...P2, ...P3, ...P4],
  })
  return earlyResult?.ended ? earlyResult : null
}

export function scoreFullHand(step: MatchDraft): void {
  scoreHand(step, null)
}

export function scoreSettledHand(step: MatchDraft, earlyResult: EarlyHandEnd): void {
  if (earlyResult.winningTeam) scoreHand(step, earlyResult.winningTeam)
}

/**
 * Scores the hand. `earlyWinner` is the winning team of a hand that was decided early. If it is null, the points
 * decide.
 */
function scoreHand(step: MatchDraft, earlyWinner: Team | null): void {
  const { match } = step
  const bid = highestBid(match)
  if (!bid) return
  const { teamA, teamB } = capturedPoints(match)
  const biddingTeam = TEAM_OF_SEAT[bid.player]
  const points = biddingTeam === 'A' ? teamA.total : teamB.total
  const winner = earlyWinner ?? (points >= bidderTarget(bid.value) ? biddingTeam : otherTeam(biddingTeam))
  const result = {
    winner,
    askA: teamA.total,
    askB: teamB.total,
    askAOpen: teamA.open,
    askAClosed: teamA.closed,
    askBOpen: teamB.open,
    askBClosed: teamB.closed,
    bid: bid.value,
    bidder: bid.player,
    endedEarly: earlyWinner !== null,
  }
  match.earlyResult = null
  match.handResult = result
  match.lifelines = applyLifelineLoss(match.lifelines, biddingTeam, bid.value, winner === biddingTeam)
  enterPhase(step, 'SCORECARD')
  match.scorecardEndsAtMs = timeAfter(step, SCORECARD_MS)
  schedule(step, SCORECARD_MS, 'scorecardEnd')
  step.effects.push({ kind: 'handScored', result })
  if (isMatchOver(match.lifelines)) step.effects.push({ kind: 'matchOver' })
}

/** Starts the next hand, or ends the match after its last one. */
export function closeScorecard(step: MatchDraft): void {
  const { match } = step
  match.timers = []
  match.scorecardEndsAtMs = null
  if (isMatchOver(match.lifelines)) {
    match.ending = 'finished'
    step.effects.push({ kind: 'matchFinished' })
    return
  }
  match.handNumber += 1
  match.dealer = nextSeat(match.dealer)
  step.effects.push({ kind: 'handStarted', handNumber: match.handNumber })
  startHand(step)
}
