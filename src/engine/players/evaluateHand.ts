import { autoSelectTrumpCard } from '../rules/autoSelectTrumpCard'
import { CARD_POINTS, type Card, SUITS, type Suit } from '../rules/cards'

export interface HandEvaluation {
  readonly totalPoints: number
  readonly suitPoints: Readonly<Record<Suit, number>>
  readonly suitLength: Readonly<Record<Suit, number>>
  readonly bestSuit: Suit
  readonly bestSuitScore: number
  /** 0 to 100. */
  readonly handStrength: number
}

/** Points and suit score that fill one half of the strength scale each. */
const FULL_POINTS = 152
const FULL_SUIT_SCORE = 80

export function holds(hand: readonly Card[], suit: Suit, ...ranks: readonly Card['rank'][]): boolean {
  return hand.some((card) => card.suit === suit && ranks.includes(card.rank))
}

export function evaluateHand(hand: readonly Card[]): HandEvaluation {
  const suitPoints: Record<Suit, number> = { spades: 0, hearts: 0, diamonds: 0, clubs: 0 }
  const suitLength: Record<Suit, number> = { spades: 0, hearts: 0, diamonds: 0, clubs: 0 }
  for (const card of hand) {
    suitPoints[card.suit] += CARD_POINTS[card.rank]
    suitLength[card.suit] += 1
  }
  const scoreOf = (suit: Suit) =>
    suitPoints[suit] + 5 * suitLength[suit] + (holds(hand, suit, 'J') ? 8 : 0) + (holds(hand, suit, '9') ? 5 : 0)
  const firstCardOf = (suit: Suit) => hand.findIndex((card) => card.suit === suit)
  const bestSuit = SUITS.reduce((best, suit) => {
    const lead =
      scoreOf(suit) - scoreOf(best) ||
      suitLength[suit] - suitLength[best] ||
      suitPoints[suit] - suitPoints[best] ||
      firstCardOf(best) - firstCardOf(suit)
    return lead > 0 ? suit : best
  })
  const totalPoints = SUITS.reduce((sum, suit) => sum + suitPoints[suit], 0)
  const bestSuitScore = scoreOf(bestSuit)
  const strength = (Math.min(totalPoints, FULL_POINTS) / FULL_POINTS) * 50 + (bestSuitScore / FULL_SUIT_SCORE) * 50
  return {
    totalPoints,
    suitPoints,
    suitLength,
    bestSuit,
    bestSuitScore,
    handStrength: Math.min(100, Math.round(strength)),
  }
}

/** The card that a computer player names as trump with its bid; none for an empty hand. */
export function chooseTrumpCandidate(hand: readonly Card[]): Card | null {
  return hand.length > 0 ? autoSelectTrumpCard(hand) : null
}
