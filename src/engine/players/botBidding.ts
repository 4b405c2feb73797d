import type { FirstPhaseBid, SecondPhaseBid } from '../rules/bids'
import { type Card, SUITS, type Suit, weakestCard } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { type BotAction, fallbackBotAction } from './botActions'
import type { BotView } from './botView'
import { chooseTrumpCandidate, evaluateHand, type HandEvaluation, holds } from './evaluateHand'
import { mustOpenBidding } from './legalBotBids'
import { isUnbeatable } from './unbeatableCards'

/**
 * The hand strength from which each seat outbids the other team with a long suit that it holds without its 9. The seats
 * differ, so that a bid does not reveal how strong the hand is.
 */
const MIN_STRENGTH_WITHOUT_NINE: Readonly<Record<SeatId, number>> = { P1: 48, P2: 44, P3: 52, P4: 60 }

/** The number of tricks that a bot must expect to win for each bid on eight cards. */
const MIN_TRICKS: Readonly<Record<SecondPhaseBid, number>> = { 120: 7, 130: 7, 140: 7.5, 150: 8 }

function firstPhaseBidCap(handStrength: number): FirstPhaseBid {
  if (handStrength < 38) return 60
  if (handStrength < 50) return 70
  if (handStrength < 62) return 80
  return handStrength < 75 ? 90 : 100
}

/** Returns a suit that has at least three of the first four cards, or five of all eight; null if there is none. */
function findLongSuit(hand: readonly Card[], suitLength: HandEvaluation['suitLength']): Suit | null {
  const longSuitLength = hand.length <= 4 ? 3 : 5
  return SUITS.find((suit) => suitLength[suit] >= longSuitLength) ?? null
}

function trumpForBid(hand: readonly Card[]): { trumpCardId?: string } {
  const card = chooseTrumpCandidate(hand)
  return card ? { trumpCardId: card.id } : {}
}

/** Returns the highest value that a bot bids on this hand. A long suit with its jack or 9 is worth 10 more. */
function highestBidFor(hand: readonly Card[], { handStrength, suitLength }: HandEvaluation): number {
  const longSuit = findLongSuit(hand, suitLength)
  const bonus = longSuit && holds(hand, longSuit, 'J', '9') ? 10 : 0
  return Math.min(100, firstPhaseBidCap(handStrength) + bonus)
}

/**
 * True if the hand is worth about as much to the bidder as to a defender. A lost bid costs twice what a won one brings,
 * so this takes a long suit as trump. Jacks win their tricks in defence, too, but a 9 is safe only as a trump.
 */
function isWorthOutbidding({ hand, selfPlayerId }: BotView, { handStrength, suitLength }: HandEvaluation): boolean {
  const longSuit = findLongSuit(hand, suitLength)
  if (!longSuit) return false
  return holds(hand, longSuit, '9') || handStrength >= MIN_STRENGTH_WITHOUT_NINE[selfPlayerId]
}

/** Chooses the lowest possible bid. A higher one is harder to make, and up to 90 it wins no more. */
export function chooseFirstPhaseBid(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const evaluation = evaluateHand(view.hand)
  const [value] = legalActions.flatMap((action) => (action.type === 'BID' ? [action.value] : [])).sort((a, b) => a - b)
  if (value === undefined) return fallbackBotAction(legalActions)
  const outbids = value <= highestBidFor(view.hand, evaluation) && isWorthOutbidding(view, evaluation)
  if (!outbids && !mustOpenBidding(view)) return fallbackBotAction(legalActions)
  return { type: 'BID', value, ...trumpForBid(view.hand) }
}

/**
 * Estimates how many tricks a bidder wins with these eight cards. Each trump counts as one trick, and so does each
 * unbeatable card of another suit. Unbeatable trumps count half a trick more, because they also draw trumps of others.
 */
function expectedTricks(hand: readonly Card[]): number {
  const trumpSuit = chooseTrumpCandidate(hand)?.suit
  return hand.reduce((tricks, card) => {
    const isSure = isUnbeatable(card, hand)
    if (card.suit === trumpSuit) return tricks + (isSure ? 1.5 : 1)
    return tricks + (isSure ? 1 : 0)
  }, 0)
}

/** Decides on a call of 120. Against a bid of the other team, such a hand is strong in defence, too. */
export function chooseHighAskCall(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const canCall120 = legalActions.some((action) => action.type === 'CALL_120')
  const isOwnBid = view.currentBid?.teamId === view.selfTeam
  const minTricks = MIN_TRICKS[120] - (isOwnBid ? 0.5 : 0)
  if (!canCall120 || expectedTricks(view.hand) < minTricks) return fallbackBotAction(legalActions)
  return { type: 'CALL_120', ...trumpForBid(view.hand) }
}

export function chooseHighAskCounter(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const counter = legalActions.find((action) => action.type === 'COUNTER_BID')
  if (!counter || expectedTricks(view.hand) < MIN_TRICKS[counter.value]) return fallbackBotAction(legalActions)
  return { type: 'COUNTER_BID', value: counter.value, ...trumpForBid(view.hand) }
}

function selectTrump(card: Card | null, legalActions: readonly BotAction[]): BotAction | undefined {
  return legalActions.find((action) => action.type === 'SELECT_TRUMP' && action.cardId === card?.id)
}

export function chooseTrumpSelection(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const { hand } = view
  if (hand.length === 0) return null
  const { bestSuit } = evaluateHand(hand)
  const weakest = weakestCard(hand.filter((card) => card.suit === bestSuit))
  return (
    selectTrump(weakest, legalActions) ??
    selectTrump(chooseTrumpCandidate(hand), legalActions) ??
    legalActions[0] ??
    null
  )
}

export function casualFirstPhaseBid(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const opening = mustOpenBidding(view) && legalActions.find((action) => action.type === 'BID' && action.value === 60)
  return opening || fallbackBotAction(legalActions)
}

/** Returns what a casual bot does when 120 or more can be bid. It never makes such a bid. */
export function casualHighAskAction(legalActions: readonly BotAction[]): BotAction | null {
  return fallbackBotAction(legalActions)
}

export function casualTrumpSelection(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  if (view.hand.length === 0) return null
  return selectTrump(chooseTrumpCandidate(view.hand), legalActions) ?? legalActions[0] ?? null
}

/** Decides whether an elite bot that won the bidding with a call of 120 or more plays an open trump. */
export function chooseOpenOrClosed(hand: readonly Card[]): 'OPEN' | 'CLOSED' {
  const { handStrength, bestSuit, suitLength } = evaluateHand(hand)
  const choosesOpenTrump = handStrength >= 85 && suitLength[bestSuit] >= 5 && holds(hand, bestSuit, 'J', '9')
  return choosesOpenTrump ? 'OPEN' : 'CLOSED'
}
