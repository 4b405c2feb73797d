interface NamedCard {
  readonly rank: string
  readonly suit: string
}

/** Returns a card's name for screen readers. */
export const cardName = ({ rank, suit }: NamedCard): string => `${rank} of ${suit}`

/** Returns the announcement of a newly dealt hand, with the cards in the order in which they are shown. */
export const dealtHandText = (cards: readonly NamedCard[]): string => `Your cards: ${cards.map(cardName).join(', ')}`
