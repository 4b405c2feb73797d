import { ZOZE_SUITS, type ZozeCard, type ZozeSuit, zozeRankValue } from '../rules/zozeCards'

/** Small bonuses that decide between suits of equal value. */
const ZOZE_SUIT_BIAS: Readonly<Record<ZozeSuit, number>> = {
  spades: 0.4,
  hearts: 0.3,
  diamonds: 0.2,
  clubs: 0.1,
}

/** Returns the trump suit that a bot chooses from its first five cards. */
export function chooseZozeSuit(cards: readonly ZozeCard[]): ZozeSuit {
  const suitValue = (suit: ZozeSuit) =>
    cards
      .filter((card) => card.suit === suit)
      .reduce((sum, { rank }) => sum + 2 + zozeRankValue(rank), ZOZE_SUIT_BIAS[suit])
  return ZOZE_SUITS.reduce((best, suit) => (suitValue(suit) > suitValue(best) ? suit : best))
}
