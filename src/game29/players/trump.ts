import { autoSelectTrumpCard } from '../../engine/rules/autoSelectTrumpCard'
import { type Card, KESTANI_CARD_POINTS } from '../rules/cards'

/**
 * Returns the weakest card of the longest suit. Among equally long suits, the one with more points is chosen, then the
 * one that comes first in the hand.
 */
export function chooseTrumpCard(hand: readonly Card[]): Card {
  if (hand.length === 0) throw new Error('chooseTrumpCard: empty hand')
  return autoSelectTrumpCard(hand, KESTANI_CARD_POINTS)
}
