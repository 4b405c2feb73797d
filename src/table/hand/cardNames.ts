interface NamedCard {
  readonly rank: string
  readonly suit: string
}

/** Screen readers would read "A of spades" like the article "a". */
const RANK_NAMES: Readonly<Record<string, string>> = { A: 'ace', K: 'king', Q: 'queen', J: 'jack' }

const rankName = ({ rank }: NamedCard): string => RANK_NAMES[rank] ?? rank

/** Returns a card's name for screen readers. */
export const cardName = (card: NamedCard): string => `${rankName(card)} of ${card.suit}`

/**
 * Returns the announcement of a newly dealt hand, with the cards in the order in which they are shown. Each suit is
 * named once, because the first player may lead before a longer text has been read.
 */
export function dealtHandText(cards: readonly NamedCard[]): string {
  const texts = cards.map((card, i) =>
    cards[i + 1]?.suit === card.suit ? `${rankName(card)}, ` : `${cardName(card)}; `,
  )
  return `Your cards: ${texts.join('').slice(0, -2)}`
}
