import { SUITS, type Suit } from '../../engine/rules/cards'
import { seededShuffle } from '../../engine/rules/random'

export type ZozeSuit = Suit
/** The order of the suits in the deck and in sorted hands. Bots also use it to decide between suits of equal value. */
export const ZOZE_SUITS: readonly ZozeSuit[] = SUITS

/** From strongest to weakest. */
const ZOZE_RANKS = ['A', 'K', 'Q', 'J', '10', '9', '8', '7', '6', '5', '4', '3', '2'] as const
export type ZozeRank = (typeof ZOZE_RANKS)[number]

/** A playing card. Compare cards by `id`. */
export interface ZozeCard {
  readonly suit: ZozeSuit
  readonly rank: ZozeRank
  readonly id: string
}

/** Returns the strength of a rank within its suit. Cards have no points in this game. */
export const zozeRankValue = (rank: ZozeRank) => ZOZE_RANKS.length - 1 - ZOZE_RANKS.indexOf(rank)

export const buildZozeDeck = (): ZozeCard[] =>
  ZOZE_SUITS.flatMap((suit) => ZOZE_RANKS.map((rank) => ({ suit, rank, id: `${suit}-${rank}` })))

export const shuffleZozeCards = (cards: readonly ZozeCard[], seed: number) => seededShuffle(cards, seed)

const deckIndex = ({ suit, rank }: ZozeCard) => ZOZE_SUITS.indexOf(suit) * ZOZE_RANKS.length + ZOZE_RANKS.indexOf(rank)

export const sortZozeHand = (cards: readonly ZozeCard[]) => [...cards].sort((a, b) => deckIndex(a) - deckIndex(b))
