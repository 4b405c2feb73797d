import { type Card, kestaniPointsOf, type Suit } from './cards'

// The conditions for a valid deal. If one of them is not met, the hand is dealt again.

/** True if the first bidder's four cards are worth enough points. */
export const firstBidderHasPoints = (hand: readonly Card[]): boolean => kestaniPointsOf(hand) >= 2

export const isOneSuitHand = (hand: readonly Card[]): boolean =>
  hand.length > 0 && hand.every((card) => card.suit === hand[0].suit)

export const hasFourJacks = (hand: readonly Card[]): boolean => hand.filter((card) => card.rank === 'J').length === 4

/** True if a player's eight cards are worth enough points. Hands with fewer cards are always valid. */
export const eightCardHandHasPoints = (hand: readonly Card[]): boolean =>
  hand.length !== 8 || kestaniPointsOf(hand) >= 3

export function noOpponentHoldsTrump(hands: {
  readonly trumpSuit: Suit
  readonly opponentTeamHands: readonly (readonly Card[])[]
}): boolean {
  return hands.opponentTeamHands.every((hand) => hand.every((card) => card.suit !== hands.trumpSuit))
}
