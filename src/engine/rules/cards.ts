import { type RandomSource, shuffled } from './random'

/** The suits in deck order. */
export const SUITS = ['spades', 'hearts', 'diamonds', 'clubs'] as const
export type Suit = (typeof SUITS)[number]

/** The ranks from strongest to weakest. */
export const RANK_ORDER = ['J', '9', 'A', '10', 'K', 'Q', '8', '7'] as const
export type Rank = (typeof RANK_ORDER)[number]

/** A playing card. Compare cards by `id`, but only within one match: the game server uses other ids than the device. */
export interface Card {
  readonly id: string
  readonly rank: Rank
  readonly suit: Suit
}

export const CARD_POINTS: Readonly<Record<Rank, number>> = {
  J: 30,
  '9': 20,
  A: 11,
  '10': 10,
  K: 3,
  Q: 2,
  '8': 0,
  '7': 0,
}

export const RANK_STRENGTH: Readonly<Record<Rank, number>> = {
  J: 8,
  '9': 7,
  A: 6,
  '10': 5,
  K: 4,
  Q: 3,
  '8': 2,
  '7': 1,
}

export const SUIT_GLYPHS = { spades: '♠', hearts: '♥', diamonds: '♦', clubs: '♣' } as const satisfies Record<
  Suit,
  string
>

export const SUIT_NAMES: Readonly<Record<Suit, string>> = {
  spades: 'Spades',
  hearts: 'Hearts',
  diamonds: 'Diamonds',
  clubs: 'Clubs',
}

export const SUIT_COLOUR: Readonly<Record<Suit, 'black' | 'red'>> = {
  spades: 'black',
  hearts: 'red',
  diamonds: 'red',
  clubs: 'black',
}

export const SUIT_IS_RED: Readonly<Record<Suit, boolean>> = {
  spades: false,
  hearts: true,
  diamonds: true,
  clubs: false,
}

const DECK: readonly Card[] = SUITS.flatMap((suit) => RANK_ORDER.map((rank) => ({ id: `${rank}-${suit}`, rank, suit })))

export function buildDeck(): Card[] {
  return [...DECK]
}

/** Returns the id that this card has in the deck on the device. Cards from the game server have other ids. */
export function deckCardId({ rank, suit }: Pick<Card, 'rank' | 'suit'>): string {
  return DECK[SUITS.indexOf(suit) * RANK_ORDER.length + RANK_ORDER.indexOf(rank)].id
}

export function shuffleDeck<C>(cards: readonly C[], random: RandomSource = Math.random): C[] {
  return shuffled(cards, random)
}

/** Returns a positive number if the first rank is the stronger one. */
export function compareRanks(first: Rank, second: Rank): number {
  const firstIndex = RANK_ORDER.indexOf(first)
  const secondIndex = RANK_ORDER.indexOf(second)
  if (firstIndex < 0 || secondIndex < 0) throw new Error('Unknown rank')
  return secondIndex - firstIndex
}

export function rankStrength(rank: Rank): number {
  if (!RANK_ORDER.includes(rank)) throw new Error(`Unknown rank: ${rank}`)
  return RANK_STRENGTH[rank]
}

export function cardPointsOf(card: { readonly rank: Rank }): number {
  return CARD_POINTS[card.rank]
}

export function pointsOf(cards: readonly { readonly rank: Rank }[]): number {
  return cards.reduce((sum, card) => sum + CARD_POINTS[card.rank], 0)
}

/**
 * Returns the card with the weakest rank, in any suit. No card is worth fewer points, because a stronger rank never has
 * fewer points than a weaker one.
 */
export function weakestCard(cards: readonly Card[]): Card {
  return cards.reduce((best, next) => (RANK_STRENGTH[next.rank] < RANK_STRENGTH[best.rank] ? next : best))
}

/** Returns a positive number if the first card is the stronger one, regardless of suit. */
export function compareStrength(first: { readonly rank: Rank }, second: { readonly rank: Rank }): number {
  return rankStrength(first.rank) - rankStrength(second.rank)
}
