import { type Card, RANK_ORDER, type Rank, type Suit } from '../rules/cards'

/**
 * True if no other player can hold a stronger card of the same suit: all of them have been played or are in this hand.
 */
export function isUnbeatable(
  { suit, rank }: Pick<Card, 'suit' | 'rank'>,
  hand: readonly Card[],
  playedRanks?: Readonly<Record<Suit, ReadonlySet<Rank>>>,
): boolean {
  return RANK_ORDER.slice(0, RANK_ORDER.indexOf(rank)).every(
    (stronger) =>
      playedRanks?.[suit].has(stronger) || hand.some((held) => held.suit === suit && held.rank === stronger),
  )
}
