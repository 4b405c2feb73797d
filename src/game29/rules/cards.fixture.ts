/*
 * Turns a space-separated list of card ids into cards from one shared deck, and throws on an
 * unknown id.
 */
import { buildKestaniDeck, type Card } from './cards'

const CARDS_BY_ID = new Map(buildKestaniDeck().map((card) => [card.id, card]))

/** Parses cards: `kestaniCards('spades-J hearts-10')`. */
export function kestaniCards(ids: string): Card[] {
  return ids.split(' ').map((id) => {
    const card = CARDS_BY_ID.get(id)
    if (!card) throw new Error(`No such card: ${id}`)
    return card
  })
}
