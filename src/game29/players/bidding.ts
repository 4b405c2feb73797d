import type { BotTier } from '../../engine/rules/botNames'
import { type KestaniMatchState, playerAt } from '../match/matchState'
import { kestaniLegalBids } from '../match/turns'
import { type Card, KESTANI_SUIT_ORDER, kestaniPointsOf, type Suit } from '../rules/cards'
import { KestaniRuleSet } from '../rules/ruleSet'
import type { SeatId } from '../rules/seats'

const POINTS_IN_CARDS = KestaniRuleSet.cardPointsTotal

export interface HandProjection {
  readonly bestSuit: Suit
  readonly projectedPoints: number
  readonly rawHandPoints: number
  /** Number of cards in the best suit. */
  readonly longestSuitCount: number
}

export type KestaniBidDecision = { readonly kind: 'BID'; readonly value: number } | { readonly kind: 'PASS' }

/** How far a bot's highest bid stays below the points that it expects to win, by level. */
const BID_MARGIN: Readonly<Record<BotTier, number>> = { Casual: 2, Pro: 1, Elite: 0 }

const PASS: KestaniBidDecision = { kind: 'PASS' }

const lengthBonus = (count: number) => (count >= 3 ? 4 : count === 2 ? 2 : 0)

/** Estimates the points that a hand of four cards will win, with its best suit as trump. */
function projectKestaniHand(cards: readonly Card[]): HandProjection {
  const total = kestaniPointsOf(cards)
  const expectedShare = ((POINTS_IN_CARDS - total) / POINTS_IN_CARDS) * 4 * 0.6
  let best: HandProjection = { bestSuit: 'spades', projectedPoints: 0, rawHandPoints: total, longestSuitCount: 0 }
  for (const suit of KESTANI_SUIT_ORDER) {
    const inSuit = cards.filter((card) => card.suit === suit)
    const count = inSuit.length
    const projectedPoints = 2 * count + (total - kestaniPointsOf(inSuit)) + expectedShare + lengthBonus(count)
    if (projectedPoints > best.projectedPoints)
      best = { bestSuit: suit, projectedPoints, rawHandPoints: total, longestSuitCount: count }
  }
  return best
}

function longestSuit(cards: readonly Card[]): number {
  return Math.max(...KESTANI_SUIT_ORDER.map((suit) => cards.filter((card) => card.suit === suit).length))
}

export function chooseKestaniBid(state: KestaniMatchState, seat: SeatId, tier: BotTier = 'Pro'): KestaniBidDecision {
  const hand = playerAt(state, seat)?.hand
  const legalBids = hand ? kestaniLegalBids(state) : []
  if (!hand || legalBids.length === 0) return PASS
  const estimate =
    state.bidPhase === 'AFTER_8_CARDS'
      ? kestaniPointsOf(hand) + 1.5 * longestSuit(hand)
      : projectKestaniHand(hand).projectedPoints
  const highest = Math.min(POINTS_IN_CARDS, Math.round(estimate)) - BID_MARGIN[tier]
  const value = legalBids.findLast((bid) => bid <= highest)
  return value === undefined ? PASS : { kind: 'BID', value }
}
