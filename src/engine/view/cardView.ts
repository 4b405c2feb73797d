import { type Card, rankStrength, type Suit } from '../rules/cards'
import type { CARD_VISIBILITY } from '../rules/trick'
import type { CardView } from './tableView'

/**
 * The order of the suits in the player's hand. Black and red alternate, so that neighbouring suits are easy to
 * distinguish.
 */
const VIEW_SUIT_ORDER: readonly Suit[] = ['spades', 'hearts', 'clubs', 'diamonds']

export function sortHandForView<C extends Card>(cards: readonly C[]): C[] {
  return [...cards].sort(
    (first, second) =>
      VIEW_SUIT_ORDER.indexOf(first.suit) - VIEW_SUIT_ORDER.indexOf(second.suit) ||
      rankStrength(first.rank) - rankStrength(second.rank),
  )
}

export function toCardView(card: Card, legal?: boolean | null, locked = false): CardView {
  const { id, rank, suit } = card
  return {
    id,
    rank,
    suit,
    ...(typeof legal === 'boolean' && { legalToPlay: legal }),
    ...(locked && { lockedTrump: true }),
  }
}

export function trickVisibility(closed: boolean, trumpRevealed: boolean): CARD_VISIBILITY {
  if (!closed) return 'VISIBLE'
  return trumpRevealed ? 'CLOSED_REVEALED' : 'CLOSED_UNREVEALED'
}
