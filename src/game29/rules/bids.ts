import type { BID_SOURCE } from '../../engine/rules/handOutcome'
import { firstBidderAfter, type SeatId } from './seats'

export type { BID_SOURCE } from '../../engine/rules/handOutcome'

/** What may be bid on four cards. */
export const KESTANI_FIRST_PHASE_BIDS: readonly number[] = Object.freeze([16, 17, 18, 19])

/** What may be bid on eight cards. 20 is never a bid. */
export const KESTANI_SECOND_PHASE_BIDS: readonly number[] = Object.freeze([21, 22, 23, 24, 25, 26, 27, 28])

export const KESTANI_BIDS: Readonly<Record<BID_SOURCE, readonly number[]>> = {
  FIRST_4_CARDS: KESTANI_FIRST_PHASE_BIDS,
  AFTER_8_CARDS: KESTANI_SECOND_PHASE_BIDS,
}

/** Points that make the bid. */
export const kestaniBidderTarget = (bid: number): number => bid

/** Points that defeat it. With 29 points in a hand exactly one side gets there. */
export const kestaniOpponentThreshold = (bid: number): number => 30 - bid

export const isKestaniContractMade = (bid: number, points: number): boolean => points >= kestaniBidderTarget(bid)

/** Only a first bidder who won the second auction may choose; for everyone else the trump stays hidden. */
export function kestaniOpenTrumpAllowed(hand: {
  readonly dealer: SeatId
  readonly finalBidder: SeatId
  readonly finalBid: number
  readonly phase: BID_SOURCE
}): boolean {
  return hand.phase === 'AFTER_8_CARDS' && hand.finalBid >= 21 && hand.finalBidder === firstBidderAfter(hand.dealer)
}
