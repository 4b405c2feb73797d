import { type ZozeCard, type ZozeSuit, zozeRankValue } from '../rules/zozeCards'
import type { ZozeMatchState } from '../rules/zozeState'

const value = ({ rank }: ZozeCard) => zozeRankValue(rank)

/**
 * Returns the lowest card. If several cards are equally low, the first one is returned, which in a sorted hand belongs
 * to the earlier suit.
 */
export const lowestZozeCard = (cards: readonly ZozeCard[]) =>
  cards.reduce((best, card) => (value(card) < value(best) ? card : best), cards[0])

export const highestZozeCard = (cards: readonly ZozeCard[]) =>
  cards.reduce((best, card) => (value(card) > value(best) ? card : best), cards[0])

export function beatsZozeCard(card: ZozeCard, other: ZozeCard, ledSuit: ZozeSuit, zozeSuit: ZozeSuit): boolean {
  if (card.suit === other.suit) return value(card) > value(other)
  if (card.suit === zozeSuit || other.suit === zozeSuit) return card.suit === zozeSuit
  return card.suit === ledSuit
}

/** Groups the cards by suit, in the order in which the suits first occur. */
export function groupCardsBySuit(cards: readonly ZozeCard[]): ZozeCard[][] {
  const groups = new Map<ZozeSuit, ZozeCard[]>()
  for (const card of cards) groups.set(card.suit, [...(groups.get(card.suit) ?? []), card])
  return [...groups.values()]
}

/** True if every higher card of the suit has been played in the current deal. */
export function isMasterOfSuit(card: ZozeCard, suit: ZozeSuit, state: ZozeMatchState): boolean {
  const tricks = [...state.completedTricks, ...(state.currentTrick ? [state.currentTrick] : [])]
  const higherPlayed = tricks
    .flatMap(({ playedCards }) => playedCards)
    .filter((played) => played.card.suit === suit && value(played.card) > value(card))
  return higherPlayed.length === zozeRankValue('A') - value(card)
}

export const isMasterTrump = (card: ZozeCard, zozeSuit: ZozeSuit, state: ZozeMatchState) =>
  card.suit === zozeSuit && isMasterOfSuit(card, zozeSuit, state)
