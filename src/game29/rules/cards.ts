import { type Card, RANK_ORDER, RANK_STRENGTH, type Rank, SUITS, type Suit } from '../../engine/rules/cards'

export { type Card, compareRanks, type Rank, type Suit } from '../../engine/rules/cards'
export { seededShuffle } from '../../engine/rules/random'

/** The order of the suits in the deck and in sorted hands. Bots also use it to decide between equally good suits. */
export const KESTANI_SUIT_ORDER = SUITS

/** From strongest to weakest. */
export const KESTANI_RANK_ORDER = RANK_ORDER

export const KESTANI_CARD_POINTS: Readonly<Record<Rank, number>> = {
  J: 3,
  '9': 2,
  A: 1,
  '10': 1,
  K: 0,
  Q: 0,
  '8': 0,
  '7': 0,
}

const DECK: readonly Card[] = SUITS.flatMap((suit) => RANK_ORDER.map((rank) => ({ id: `${suit}-${rank}`, rank, suit })))

export const buildKestaniDeck = (): Card[] => [...DECK]

export const kestaniCardPoints = ({ rank }: Pick<Card, 'rank'>): number => KESTANI_CARD_POINTS[rank]

export function kestaniPointsOf(cards: readonly Pick<Card, 'rank'>[]): number {
  let points = 0
  for (const { rank } of cards) points += KESTANI_CARD_POINTS[rank]
  return points
}

/** Returns a number from 7 for a jack down to 0 for a 7. */
export const kestaniRankStrength = (rank: Rank): number => RANK_STRENGTH[rank] - 1

const SUIT_OFFSET: Readonly<Record<Suit, number>> = { spades: 0, hearts: 8, diamonds: 16, clubs: 24 }

const deckIndex = ({ suit, rank }: Card) => SUIT_OFFSET[suit] - RANK_STRENGTH[rank]

export function sortKestaniHand(cards: readonly Card[]): Card[] {
  return [...cards].sort((first, second) => deckIndex(first) - deckIndex(second))
}
