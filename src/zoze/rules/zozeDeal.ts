import { buildZozeDeck, shuffleZozeCards, sortZozeHand, type ZozeCard } from './zozeCards'
import { ZOZE_SEATS, type ZozeSeat, zozeTeamOfSeat } from './zozeSeats'
import type { ZozeMatchState, ZozePlayer, ZozeSitter } from './zozeState'

/** What the hakem sees before naming the zoze. */
const FIRST_CARDS = 5

/** One seat's thirteen cards in the order in which they were dealt. */
function dealtTo(seat: ZozeSeat, matchSeed: number, dastIndex: number): ZozeCard[] {
  const seed = (matchSeed * 1009 + dastIndex * 7919) % 2147483647
  return shuffleZozeCards(buildZozeDeck(), seed).filter((_, i) => ZOZE_SEATS[i % 4] === seat)
}

export function dealZozeHands(players: readonly ZozeSitter[], matchSeed: number, dastIndex: number): ZozePlayer[] {
  return [...players]
    .sort((a, b) => ZOZE_SEATS.indexOf(a.seat) - ZOZE_SEATS.indexOf(b.seat))
    .map((player) => ({
      ...player,
      teamId: zozeTeamOfSeat(player.seat),
      hand: sortZozeHand(dealtTo(player.seat, matchSeed, dastIndex)),
    }))
}

/** The hakem's first five dealt cards, sorted: of the sorted hand they would nearly all be spades. */
export function firstHakemCards({ hakemSeat, matchSeed, dastIndex }: ZozeMatchState): ZozeCard[] {
  return sortZozeHand(dealtTo(hakemSeat, matchSeed, dastIndex).slice(0, FIRST_CARDS))
}
