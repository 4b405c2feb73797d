import type { ZozeCard, ZozeSuit } from '../rules/zozeCards'
import type { ZozeMatchState } from '../rules/zozeState'
import { groupCardsBySuit, highestZozeCard, isMasterOfSuit, isMasterTrump, lowestZozeCard } from './zozeCardPower'

function findMasterSideCard(hand: readonly ZozeCard[], zozeSuit: ZozeSuit, state: ZozeMatchState) {
  return groupCardsBySuit(hand.filter(({ suit }) => suit !== zozeSuit))
    .map(highestZozeCard)
    .find((card) => isMasterOfSuit(card, card.suit, state))
}

/**
 * Returns the card with which a bot leads a trick:
 * - Tricks 1 to 3: the highest card of the bot's longest non-trump suit.
 * - Tricks 4 and 5: the bot's highest trump card, if no other card can beat it.
 * - Later tricks: a non-trump card that no other card of its suit can beat.
 *
 * If the bot has no such card, it leads its lowest card, preferably not a trump card.
 */
export function chooseZozeLead(
  hand: readonly ZozeCard[],
  zozeSuit: ZozeSuit,
  state: ZozeMatchState,
  _tier?: string,
): ZozeCard {
  const nonTrumps = hand.filter(({ suit }) => suit !== zozeSuit)
  const trumps = hand.filter(({ suit }) => suit === zozeSuit)
  const playedTrickCount = state.completedTricks.length

  if (playedTrickCount <= 2 && nonTrumps.length > 0) {
    const longestSuit = groupCardsBySuit(nonTrumps).reduce((best, group) => (group.length > best.length ? group : best))
    return highestZozeCard(longestSuit)
  }
  if ((playedTrickCount === 3 || playedTrickCount === 4) && trumps.length > 0) {
    const highest = highestZozeCard(trumps)
    if (isMasterTrump(highest, zozeSuit, state)) return highest
  }
  const master = playedTrickCount >= 5 && findMasterSideCard(hand, zozeSuit, state)
  return master || lowestZozeCard(nonTrumps.length > 0 ? nonTrumps : hand)
}
