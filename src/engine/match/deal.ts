import { buildDeck, type Card, RANK_STRENGTH, shuffleDeck } from '../rules/cards'
import { SEATS } from '../rules/seats'
import { idleContinuationVote } from './continuationVote'
import type { MatchState, SeatHands } from './matchState'
import { enterPhase, type MatchStep, schedule, setHand } from './matchStep'

const CARDS_A_ROUND = 16
const DECK_SIZE = 32
/**
 * The time between sorting the dealt cards and checking whether the hand is valid. The players see their cards before
 * an invalid hand is dealt again.
 */
const CHECK_AFTER_SORT_MS = 350

const EMPTY_HANDS: SeatHands = { P1: [], P2: [], P3: [], P4: [] }

/** The initial values of all fields that belong to a single hand. */
export const FRESH_HAND = {
  redealt: false,
  deck: [],
  hands: EMPTY_HANDS,
  asks: [],
  firstBid: null,
  highBid: null,
  offers: {},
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
  settled: null,
  handResult: null,
  scorecardEndsAtMs: null,
} satisfies Partial<MatchState>

/** Clears the table and deals the first four cards from a new deck. */
export function startHand(step: MatchStep, { redealt = false } = {}): void {
  step.match.timers = []
  Object.assign(step.match, FRESH_HAND, { redealt })
  step.match.deck = shuffleDeck(buildDeck(), step.random)
  enterPhase(step, 'DEAL_FIRST_4')
  dealRound(step, 'first')
}

export function dealSecondRound(step: MatchStep): void {
  enterPhase(step, 'DEAL_REMAINING_4')
  step.match.clock = null
  dealRound(step, 'second')
}

function dealRound(step: MatchStep, round: 'first' | 'second'): void {
  const pace = step.match.settings.dealPace?.[round]
  if (!pace) {
    for (let i = 0; i < CARDS_A_ROUND; i++) dealCard(step)
    sortHands(step)
    schedule(step, 0, 'checkDeal')
    return
  }
  for (let i = 0; i < CARDS_A_ROUND; i++) schedule(step, pace.firstCardMs + i * pace.everyMs, 'dealCard')
  schedule(step, pace.sortMs, 'sortHands')
  schedule(step, pace.sortMs + CHECK_AFTER_SORT_MS, 'checkDeal')
}

export function dealCard(step: MatchStep): void {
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
export function sortHands(step: MatchStep): void {
  const { match } = step
  const sorted = SEATS.filter((seat) => !match.computers[seat]).map((seat) => [
    seat,
    match.hands[seat].toSorted(bySuitThenStrength),
  ])
  match.hands = { ...match.hands, ...Object.fromEntries(sorted) }
}
