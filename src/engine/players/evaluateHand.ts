import { autoSelectTrumpCard } from '../rules/autoSelectTrumpCard'
import { CARD_POINTS, type Card, SUITS, type Suit } from '../rules/cards'

export interface HandEvaluation {
  readonly totalPoints: number
  readonly suitPoints: Readonly<Record<Suit, number>>
  readonly suitLength: Readonly<Record<Suit, number>>
  readonly bestSuit: Suit
  readonly bestSuitScore: number
  /** The strength of the hand, from 0 to 100. */
  readonly handStrength: number
}

/** Card points for which a hand gets 50 strength points, half of the maximum strength. */
const FULL_HAND_POINTS = 152
/** Rating of the best suit for which a hand gets 50 strength points, half of the maximum strength. */
const FULL_SUIT_SCORE = 80
/** Added to the rating of a suit for each jack and nine, besides their card points. */
const HIGH_CARD_BONUS: Readonly<Partial<Record<Card['rank'], number>>> = { J: 8, '9': 5 }

export function holds(hand: readonly Card[], suit: Suit, ...ranks: readonly Card['rank'][]): boolean {
  return hand.some((card) => card.suit === suit && ranks.includes(card.rank))
}

export function evaluateHand(hand: readonly Card[]): HandEvaluation {
  const suitPoints: Record<Suit, number> = { spades: 0, hearts: 0, diamonds: 0, clubs: 0 }
  const suitLength: Record<Suit, number> = { spades: 0, hearts: 0, diamonds: 0, clubs: 0 }
  const suitScore: Record<Suit, number> = { spades: 0, hearts: 0, diamonds: 0, clubs: 0 }
  for (const { rank, suit } of hand) {
    suitPoints[suit] += CARD_POINTS[rank]
    suitLength[suit] += 1
    suitScore[suit] += CARD_POINTS[rank] + 5 + (HIGH_CARD_BONUS[rank] ?? 0)
  }
  const firstCardOf = (suit: Suit) => hand.findIndex((card) => card.suit === suit)
  const bestSuit = SUITS.reduce((best, suit) => {
    const difference =
      suitScore[suit] - suitScore[best] ||
      suitLength[suit] - suitLength[best] ||
      suitPoints[suit] - suitPoints[best] ||
      firstCardOf(best) - firstCardOf(suit)
    return difference > 0 ? suit : best
  })
  const totalPoints = SUITS.reduce((sum, suit) => sum + suitPoints[suit], 0)
  const bestSuitScore = suitScore[bestSuit]
  const strength =
    (Math.min(totalPoints, FULL_HAND_POINTS) / FULL_HAND_POINTS) * 50 + (bestSuitScore / FULL_SUIT_SCORE) * 50
  return {
    totalPoints,
    suitPoints,
    suitLength,
    bestSuit,
    bestSuitScore,
    handStrength: Math.min(100, Math.round(strength)),
  }
}

/** Returns the card that a bot offers as trump card with its bid; null for an empty hand. */
export function chooseTrumpCandidate(hand: readonly Card[]): Card | null {
  return hand.length > 0 ? autoSelectTrumpCard(hand) : null
}
