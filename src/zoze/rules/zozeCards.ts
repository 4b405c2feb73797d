import { SUITS, type Suit } from '../../engine/rules/cards'
import { seededShuffle } from '../../engine/rules/random'

export type ZozeSuit = Suit
/** The order of the deck, of a sorted hand, and between suits that are worth the same. */
export const ZOZE_SUITS: readonly ZozeSuit[] = SUITS

/** Strongest first. */
const ZOZE_RANKS = ['A', 'K', 'Q', 'J', '10', '9', '8', '7', '6', '5', '4', '3', '2'] as const
export type ZozeRank = (typeof ZOZE_RANKS)[number]

/** Cards are compared by id. */
export interface ZozeCard {
  readonly suit: ZozeSuit
  readonly rank: ZozeRank
  readonly id: string
}

/** Orders the cards of one suit; they carry no points. */
export const zozeRankValue = (rank: ZozeRank) => ZOZE_RANKS.length - 1 - ZOZE_RANKS.indexOf(rank)

export const buildZozeDeck = (): ZozeCard[] =>
  ZOZE_SUITS.flatMap((suit) => ZOZE_RANKS.map((rank) => ({ suit, rank, id: `${suit}-${rank}` })))

export const shuffleZozeCards = (cards: readonly ZozeCard[], seed: number) => seededShuffle(cards, seed)

const placeInDeck = ({ suit, rank }: ZozeCard) =>
  ZOZE_SUITS.indexOf(suit) * ZOZE_RANKS.length + ZOZE_RANKS.indexOf(rank)

export const sortZozeHand = (cards: readonly ZozeCard[]) => [...cards].sort((a, b) => placeInDeck(a) - placeInDeck(b))
