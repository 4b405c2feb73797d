import type { FirstPhaseBid, SecondPhaseBid } from '../rules/bids'
import { type Card, SUITS, type Suit, weakestCard } from '../rules/cards'
import type { SeatId } from '../rules/seats'
import { type BotAction, fallbackBotAction } from './botActions'
import type { BotView } from './botView'
import { chooseTrumpCandidate, evaluateHand, type HandEvaluation, holds } from './evaluateHand'
import { mustOpenBidding } from './legalBotBids'
import { isUnbeatable } from './unbeatableCards'

/**
 * The hand strength from which each seat outbids the other team with a long suit. The seats differ, so that a bid reveals
 * less. Because the opener has to bid even with a poor hand, defending pays on average: outbidding costs a sixth of a
 * lifeline with such hands, and twice as much with others. Bots do it anyway, so that the first bid does not always win.
 */
const MIN_STRENGTH: Readonly<Record<SeatId, number>> = { P1: 46, P2: 42, P3: 50, P4: 54 }

/**
 * The result of `expectedTricks` that each bid on eight cards takes. It can exceed eight tricks, because high trumps count
 * for more than one.
 */
const MIN_TRICKS: Readonly<Record<SecondPhaseBid, number>> = { 120: 8.2, 130: 9, 140: 9.5, 150: 10 }

/**
 * How many tricks more a bot must expect for a call of 120 if the other team has almost lost the match, and how many
 * fewer if its own team has. A call decides over three or four lifelines: the team that is behind needs them, and the
 * other one does not have to risk them.
 */
const TRICKS_FOR_LEAD = 4
/** With fewer tricks, nearly two of three calls fail, and a team that is behind would soon end the match itself. */
const MIN_TRICKS_WHEN_BEHIND = 7.5

/** The tricks that the highest trumps are worth to a bidder, because they also draw the trumps of others. */
const TRICKS_OF_TRUMP: Readonly<Partial<Record<Card['rank'], number>>> = { J: 2, '9': 1.5, A: 1.5 }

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

function isWorthOutbidding({ hand, selfPlayerId }: BotView, { handStrength, suitLength }: HandEvaluation): boolean {
  return findLongSuit(hand, suitLength) !== null && handStrength >= MIN_STRENGTH[selfPlayerId]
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
 * Estimates how many tricks a bidder wins with these eight cards: with trumps, with unbeatable cards of other suits, and
 * by trumping short suits.
 */
function expectedTricks(hand: readonly Card[]): number {
  const trumpSuit = chooseTrumpCandidate(hand)?.suit
  return SUITS.reduce((tricks, suit) => {
    const cards = hand.filter((card) => card.suit === suit)
    if (suit === trumpSuit) return cards.reduce((sum, { rank }) => sum + (TRICKS_OF_TRUMP[rank] ?? 1), tricks)
    return tricks + cards.filter((card) => isUnbeatable(card, hand)).length + Math.max(0, 2 - cards.length) / 2
  }, 0)
}

/** Returns the team's lead as a share of all lifelines, from -1 to 1. */
function leadOf({ selfTeam, matchScore: { TeamA, TeamB } }: BotView): number {
  const leadOfTeamA = (TeamA - TeamB) / (TeamA + TeamB)
  return selfTeam === 'TeamA' ? leadOfTeamA : -leadOfTeamA
}

export function chooseHighAskCall(view: BotView, legalActions: readonly BotAction[]): BotAction | null {
  const canCall120 = legalActions.some((action) => action.type === 'CALL_120')
  const minTricks = Math.max(MIN_TRICKS_WHEN_BEHIND, MIN_TRICKS[120] + TRICKS_FOR_LEAD * leadOf(view))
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
