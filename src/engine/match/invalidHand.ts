import { type Card, pointsOf } from '../rules/cards'
import type { InvalidHandKind } from '../rules/invalidHands'
import { firstAskerAfter, SEATS, TEAM_OF_SEAT } from '../rules/seats'
import { enterPhase, type MatchDraft, schedule, secondsUntil, timeAfter } from './matchDraft'
import type { LocalBid, MatchState } from './matchState'

const MIN_VALID_POINTS = 10

const holdsAllJacks = (hand: readonly Card[]) => hand.filter((card) => card.rank === 'J').length === 4
const isOneSuit = (hand: readonly Card[]) => hand.every((card) => card.suit === hand[0]?.suit)
const hasTooFewPoints = (hand: readonly Card[]) => pointsOf(hand) < MIN_VALID_POINTS

/** Checks the first four cards. Only the seat that must open the bidding needs a minimum of points. */
export function findInvalidFirstRound(match: Readonly<MatchState>): InvalidHandKind | null {
  if (SEATS.some((seat) => holdsAllJacks(match.hands[seat]))) return 'D4'
  return hasTooFewPoints(match.hands[firstAskerAfter(match.dealer)]) ? 'D1' : null
}

export function findInvalidFullHands(match: Readonly<MatchState>): InvalidHandKind | null {
  const hands = SEATS.map((seat) => match.hands[seat])
  if (hands.some(holdsAllJacks)) return 'D4'
  if (hands.some(isOneSuit)) return 'D2'
  return hands.some(hasTooFewPoints) ? 'D5' : null
}

/** True if neither opponent of the bidder holds a card of the trump suit. */
export function opponentsLackTrump(match: Readonly<MatchState>, bid: LocalBid): boolean {
  return SEATS.filter((seat) => TEAM_OF_SEAT[seat] !== TEAM_OF_SEAT[bid.player]).every((seat) =>
    match.hands[seat].every((card) => card.suit !== bid.trumpCard.suit),
  )
}

/** Shows why the hand is invalid, then lets the same dealer deal again. */
export function declareInvalid(step: MatchDraft, kind: InvalidHandKind): void {
  const seconds = step.match.settings.invalidHandSec[kind]
  enterPhase(step, `INVALID_${kind}`)
  step.match.invalidHand = { kind, endsAtMs: timeAfter(step, seconds * 1000) }
  schedule(step, seconds * 1000, 'redeal')
}

export function invalidHandSeconds(match: Readonly<MatchState>, nowMs: number): number {
  return match.invalidHand ? secondsUntil(match.invalidHand.endsAtMs, nowMs) : 0
}
