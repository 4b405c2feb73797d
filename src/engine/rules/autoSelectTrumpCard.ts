import { CARD_POINTS, type Card, type Rank, type Suit, weakestCard } from './cards'

/**
 * Chooses a trump card for a player who selected none: the weakest card of the longest suit. Among equally long suits,
 * the one with more points is chosen, then the one that comes first in the hand.
 */
export function autoSelectTrumpCard(hand: readonly Card[], points: Readonly<Record<Rank, number>> = CARD_POINTS): Card {
  const suits = new Map<Suit, { cards: Card[]; points: number }>()
  for (const card of hand) {
    const suitCards = suits.get(card.suit) ?? { cards: [], points: 0 }
    suitCards.cards.push(card)
    suitCards.points += points[card.rank]
    suits.set(card.suit, suitCards)
  }
  const candidates = [...suits.values()]
  if (candidates.length === 0) throw new Error('Cannot auto-select trump from empty hand')
  const best = candidates.reduce((best, next) => {
    const difference = next.cards.length - best.cards.length || next.points - best.points
    return difference > 0 ? next : best
  })
  return weakestCard(best.cards)
}
