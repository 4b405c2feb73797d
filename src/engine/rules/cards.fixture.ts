/*
 * Turns short text into deck cards for tests. An unknown name throws, so a typing error cannot
 * pass unnoticed, while extra spaces are ignored.
 */
import { buildDeck, type Card, SUIT_GLYPHS } from './cards'

const CARDS_BY_TEXT = new Map(buildDeck().map((card) => [`${card.rank}${SUIT_GLYPHS[card.suit]}`, card]))

/** Parses cards: `cards('J♠ 10♥')`. */
export function cards(text: string): Card[] {
  return text
    .split(' ')
    .filter(Boolean)
    .map((name) => {
      const card = CARDS_BY_TEXT.get(name)
      if (!card) throw new Error(`No such card: ${name}`)
      return card
    })
}

export function card(text: string): Card {
  return cards(text)[0]
}
