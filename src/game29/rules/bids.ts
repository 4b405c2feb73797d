import type { BID_SOURCE } from '../../engine/rules/handOutcome'
import { firstBidderAfter, type SeatId } from './seats'

export type { BID_SOURCE } from '../../engine/rules/handOutcome'

/** Bid values on the first four cards. */
export const KESTANI_FIRST_PHASE_BIDS: readonly number[] = Object.freeze([16, 17, 18, 19])

/** Bid values on all eight cards; 20 does not exist. */
export const KESTANI_SECOND_PHASE_BIDS: readonly number[] = Object.freeze([21, 22, 23, 24, 25, 26, 27, 28])

export const KESTANI_BIDS: Readonly<Record<BID_SOURCE, readonly number[]>> = {
  FIRST_4_CARDS: KESTANI_FIRST_PHASE_BIDS,
  AFTER_8_CARDS: KESTANI_SECOND_PHASE_BIDS,
}

/** Returns the points that the bidding team needs to fulfil its bid. */
export const kestaniBidderTarget = (bid: number): number => bid

/** Returns the points with which the other team defeats the bid. A hand has 29 points, so exactly one team succeeds. */
export const kestaniOpponentThreshold = (bid: number): number => 30 - bid

export const isKestaniContractMade = (bid: number, points: number): boolean => points >= kestaniBidderTarget(bid)

/**
 * True if the bidder may choose to show the trump card to all players. This requires that the seat that opened the
 * bidding has won the second auction.
 */
export function kestaniOpenTrumpAllowed(hand: {
  readonly dealer: SeatId
  readonly finalBidder: SeatId
  readonly finalBid: number
  readonly phase: BID_SOURCE
}): boolean {
  return hand.phase === 'AFTER_8_CARDS' && hand.finalBid >= 21 && hand.finalBidder === firstBidderAfter(hand.dealer)
}
