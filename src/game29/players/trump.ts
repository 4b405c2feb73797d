import { autoSelectTrumpCard } from '../../engine/rules/autoSelectTrumpCard'
import { type Card, KESTANI_CARD_POINTS } from '../rules/cards'

/** The weakest card of the longest, then richest, then first suit. */
export function chooseTrumpCard(hand: readonly Card[]): Card {
  if (hand.length === 0) throw new Error('chooseTrumpCard: empty hand')
  return autoSelectTrumpCard(hand, KESTANI_CARD_POINTS)
}
