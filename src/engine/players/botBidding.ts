import type { FirstPhaseBid } from '../rules/bids'
import { type Card, SUITS, weakestCard } from '../rules/cards'
import { type BotAction, fallbackBotAction } from './botActions'
import type { BotView } from './botView'
import { chooseTrumpCandidate, evaluateHand, type HandEvaluation, holds } from './evaluateHand'
import { mustOpenBidding } from './legalBotBids'

/** The hand strength that a bot needs for a counter bid of each value. */
const COUNTER_STRENGTH: Readonly<Record<number, number>> = { 130: 92, 140: 96, 150: 99 }

function firstPhaseBidCap(handStrength: number): FirstPhaseBid {
  if (handStrength < 38) return 60
  if (handStrength < 50) return 70
  if (handStrength < 62) return 80
  return handStrength < 75 ? 90 : 100
}

/** True if the hand has a long suit that contains the jack or the 9. Bots then bid up to 10 more. */
function hasStrongLongSuit(hand: readonly Card[], suitLength: HandEvaluation['suitLength']): boolean {
  const longSuitLength = hand.length <= 4 ? 3 : 5
  return SUITS.some((suit) => suitLength[suit] >= longSuitLength && holds(hand, suit, 'J', '9'))
}

function trumpForBid(hand: readonly Card[]): { trumpCardId?: string } {
  const card = chooseTrumpCandidate(hand)
  return card ? { trumpCardId: card.id } : {}
}

export function chooseFirstPhaseBid(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const { handStrength, suitLength } = evaluateHand(view.hand)
  if (!mustOpenBidding(view) && handStrength < 28) return fallbackBotAction(legalActions)
  const values = legalActions.flatMap((action) => (action.type === 'BID' ? [action.value] : [])).sort((a, b) => a - b)
  if (values.length === 0) return fallbackBotAction(legalActions)
  const cap = Math.min(100, firstPhaseBidCap(handStrength) + (hasStrongLongSuit(view.hand, suitLength) ? 10 : 0))
  const value = values.findLast((bidValue) => bidValue <= cap) ?? values[0]
  return { type: 'BID', value, ...trumpForBid(view.hand) }
}

export function chooseHighAskCall(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const { handStrength, bestSuitScore } = evaluateHand(view.hand)
  const canCall120 = legalActions.some((action) => action.type === 'CALL_120')
  if (!canCall120 || handStrength < 94 || bestSuitScore < 72) return fallbackBotAction(legalActions)
  return { type: 'CALL_120', ...trumpForBid(view.hand) }
}

export function chooseHighAskCounter(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const counter = legalActions.find((action) => action.type === 'COUNTER_BID')
  if (!counter || evaluateHand(view.hand).handStrength < (COUNTER_STRENGTH[counter.value] ?? 100)) {
    return fallbackBotAction(legalActions)
  }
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

/** Decides whether a bot that won the bidding with a call of 120 or more plays an open trump. */
export function chooseOpenOrClosed(hand: readonly Card[]): 'OPEN' | 'CLOSED' {
  const { handStrength, bestSuit, suitLength } = evaluateHand(hand)
  const choosesOpenTrump = handStrength >= 85 && suitLength[bestSuit] >= 5 && holds(hand, bestSuit, 'J', '9')
  return choosesOpenTrump ? 'OPEN' : 'CLOSED'
}
