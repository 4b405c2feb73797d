import { buildDeck, type Card, RANK_STRENGTH, shuffleDeck } from '../rules/cards'
import { SEATS } from '../rules/seats'
import { idleContinuationVote } from './continuationVote'
import { enterPhase, type MatchDraft, schedule, setHand } from './matchDraft'
import type { MatchState, SeatHands } from './matchState'

const CARDS_PER_ROUND = 16
const DECK_SIZE = 32
/**
 * Delay between sorting the dealt cards and validating the hand, so that players see their cards before an invalid hand
 * is dealt again.
 */
const VALIDATION_DELAY_MS = 350

const EMPTY_HANDS: SeatHands = { P1: [], P2: [], P3: [], P4: [] }

/** The initial values of all fields that belong to a single hand. */
export const NEW_HAND_STATE = {
  redealt: false,
  deck: [],
  hands: EMPTY_HANDS,
  bidHistory: [],
  firstBid: null,
  highBid: null,
  offeredTrumpCards: {},
  biddingClosed: false,
  pick: null,
  trump: null,
  trick: [],
  completedTricks: [],
  collecting: null,
  openingCard: null,
  ceremonyEndsAtMs: null,
  trickClearsAtMs: null,
  clock: null,
  bidNotice: null,
  trumpNotice: null,
  invalidHand: null,
  vote: idleContinuationVote(),
  earlyResult: null,
  handResult: null,
  scorecardEndsAtMs: null,
} satisfies Partial<MatchState>

/** Clears the table and deals the first four cards from a new deck. */
export function startHand(step: MatchDraft, { redealt = false } = {}): void {
  step.match.timers = []
  Object.assign(step.match, NEW_HAND_STATE, { redealt })
  step.match.deck = shuffleDeck(buildDeck(), step.random)
  enterPhase(step, 'DEAL_FIRST_4')
  dealRound(step, 'first')
}

export function dealSecondRound(step: MatchDraft): void {
  enterPhase(step, 'DEAL_REMAINING_4')
  step.match.clock = null
  dealRound(step, 'second')
}

function dealRound(step: MatchDraft, round: 'first' | 'second'): void {
  const pace = step.match.settings.dealTiming?.[round]
  if (!pace) {
    for (let i = 0; i < CARDS_PER_ROUND; i++) dealCard(step)
    sortHands(step)
    schedule(step, 0, 'checkDeal')
    return
  }
  for (let i = 0; i < CARDS_PER_ROUND; i++) schedule(step, pace.firstCardMs + i * pace.cardIntervalMs, 'dealCard')
  schedule(step, pace.sortMs, 'sortHands')
  schedule(step, pace.sortMs + VALIDATION_DELAY_MS, 'checkDeal')
}

export function dealCard(step: MatchDraft): void {
  const { match } = step
  const { deck, hands } = match
  if (deck.length === 0) return
  const cardsDealt = DECK_SIZE - deck.length
  const seat = SEATS[(SEATS.indexOf(match.dealer) + 1 + cardsDealt) % SEATS.length]
  match.deck = deck.slice(1)
  setHand(match, seat, [...hands[seat], deck[0]])
  step.effects.push({ kind: 'cardDealt', seat })
}

function bySuitThenStrength(first: Card, second: Card): number {
  if (first.suit !== second.suit) return first.suit < second.suit ? -1 : 1
  return RANK_STRENGTH[second.rank] - RANK_STRENGTH[first.rank]
}

/** Sorts the hands of human players. Bots' hands stay in deal order. */
export function sortHands(step: MatchDraft): void {
  const { match } = step
  const sorted = SEATS.filter((seat) => !match.bots[seat]).map((seat) => [
    seat,
    [...match.hands[seat]].sort(bySuitThenStrength),
  ])
  match.hands = { ...match.hands, ...Object.fromEntries(sorted) }
}
