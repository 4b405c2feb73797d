/*
 * Decides which cards may be played, who wins a trick and when a dast is won. A trick starts
 * empty, is closed with its winner once it is full, and then counts towards the tally that ends
 * the dast.
 */
import { type ZozeCard, type ZozeSuit, zozeRankValue } from './zozeCards'
import type { ZozeSeat, ZozeTeamId } from './zozeSeats'
import type { ClosedZozeTrick, ZozePlayedCard, ZozeTeamCounts, ZozeTrick } from './zozeState'

/**
 * The majority of 13 tricks, so both teams cannot reach it in one dast.
 */
export const TRICKS_FOR_DAST = 7

/**
 * Spades is a placeholder until the first card sets the led suit, so check playedCards before
 * reading ledSuit.
 */
export const newZozeTrick = (leaderSeat: ZozeSeat): ZozeTrick => ({ ledSuit: 'spades', playedCards: [], leaderSeat })

export function legalZozePlays(hand: readonly ZozeCard[], trick: ZozeTrick | null): readonly ZozeCard[] {
  if (!trick || trick.playedCards.length === 0) return hand
  // With hearts led, a hand with one heart must play it; a hand without hearts may play anything.
  const cardsOfLedSuit = hand.filter((card) => card.suit === trick.ledSuit)
  return cardsOfLedSuit.length > 0 ? cardsOfLedSuit : hand
}

export const isLegalZozePlay = (card: ZozeCard, hand: readonly ZozeCard[], trick: ZozeTrick | null) =>
  legalZozePlays(hand, trick).some(({ id }) => id === card.id)

/** Returns the card that is winning the trick. The trick must contain at least one card. */
export function zozeTrickWinner({ ledSuit, playedCards }: ZozeTrick, zozeSuit: ZozeSuit): ZozePlayedCard {
  // One trump is enough to rule out all other suits. Without a trump the led suit counts, and the
  // first card has that suit, so reduce gets at least one card.
  const isCut = playedCards.some(({ card }) => card.suit === zozeSuit)
  return playedCards
    .filter(({ card }) => card.suit === (isCut ? zozeSuit : ledSuit))
    .reduce((best, played) => (zozeRankValue(played.card.rank) > zozeRankValue(best.card.rank) ? played : best))
}

export function closeZozeTrick(trick: ZozeTrick, zozeSuit: ZozeSuit, trickIndex: number): ClosedZozeTrick {
  const { seat, teamId } = zozeTrickWinner(trick, zozeSuit)
  return { ...trick, winnerSeat: seat, winnerTeamId: teamId, trickIndex }
}

export function tallyZozeTricks(tricks: readonly ClosedZozeTrick[]): ZozeTeamCounts {
  // Team B gets the remainder, so the two counts add up to the number of tricks.
  const A = tricks.filter(({ winnerTeamId }) => winnerTeamId === 'A').length
  return { A, B: tricks.length - A }
}

/** Returns the team that has won the current deal; null if it is not decided yet. */
export function checkDastEnd(tricks: readonly ClosedZozeTrick[]): ZozeTeamId | null {
  const tally = tallyZozeTricks(tricks)
  if (tally.A >= TRICKS_FOR_DAST) return 'A'
  return tally.B >= TRICKS_FOR_DAST ? 'B' : null
}
