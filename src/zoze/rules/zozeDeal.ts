import { buildZozeDeck, shuffleZozeCards, sortZozeHand, type ZozeCard } from './zozeCards'
import { ZOZE_SEATS, type ZozeSeat, zozeTeamOfSeat } from './zozeSeats'
import type { ZozeMatchState, ZozePlayer, ZozeSeatedPlayer } from './zozeState'

/** Number of cards that the hakem, who chooses the trump suit, sees before this choice. */
const CARDS_BEFORE_DECLARATION = 5

/** Returns a seat's thirteen cards in deal order. */
function cardsDealtTo(seat: ZozeSeat, matchSeed: number, dastIndex: number): ZozeCard[] {
  const seed = (matchSeed * 1009 + dastIndex * 7919) % 2147483647
  return shuffleZozeCards(buildZozeDeck(), seed).filter((_, i) => ZOZE_SEATS[i % 4] === seat)
}

export function dealZozeHands(
  players: readonly ZozeSeatedPlayer[],
  matchSeed: number,
  dastIndex: number,
): ZozePlayer[] {
  return [...players]
    .sort((a, b) => ZOZE_SEATS.indexOf(a.seat) - ZOZE_SEATS.indexOf(b.seat))
    .map((player) => ({
      ...player,
      teamId: zozeTeamOfSeat(player.seat),
      hand: sortZozeHand(cardsDealtTo(player.seat, matchSeed, dastIndex)),
    }))
}

/**
 * Returns the first five cards dealt to the hakem, who chooses the trump suit from them. The hand itself is sorted, so
 * its first five cards would nearly always be spades.
 */
export function firstHakemCards({ hakemSeat, matchSeed, dastIndex }: ZozeMatchState): ZozeCard[] {
  return sortZozeHand(cardsDealtTo(hakemSeat, matchSeed, dastIndex).slice(0, CARDS_BEFORE_DECLARATION))
}
