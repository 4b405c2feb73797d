import { SEATS, type SeatId } from '../rules/seats'
import type { ROOM_PHASE } from '../wire/roomSnapshots'
import { mayBid, type PublicBidding, publicBiddingFacts } from './biddingRights'

export interface ActiveSeatsInput extends PublicBidding {
  readonly phase: ROOM_PHASE
  /** The current trick. Once `playedCards` contains four cards, no seat is active. */
  readonly currentTrick?: { readonly turn: SeatId; readonly playedCards?: readonly unknown[] } | null
  readonly phase1Bidders: ReadonlySet<SeatId>
  /** Seats that have made a bid since all eight cards were dealt. */
  readonly phase2Bidders: ReadonlySet<SeatId>
  readonly highAskSkipped: ReadonlySet<SeatId>
  /** Seats that have passed in the current bidding window. */
  readonly phase1Passed?: ReadonlySet<SeatId>
  readonly openTrumpDecisionActor?: SeatId | null
  readonly pendingTrumpSelectionActor?: SeatId | null
}

/** Returns the seats that may act now, in the order P1 to P4. */
export function activeSeats(input: ActiveSeatsInput): SeatId[] {
  const { phase, currentBid, currentTrick, askTimingWindow } = input
  if (phase === 'PLAYING') {
    return currentTrick && currentTrick.playedCards?.length !== SEATS.length ? [currentTrick.turn] : []
  }
  const decidingSeat = input.openTrumpDecisionActor ?? input.pendingTrumpSelectionActor
  if (decidingSeat) return [decidingSeat]
  const isBeforeFirstBid = !askTimingWindow && phase === 'FIRST_ASKING' && !currentBid
  const biddingFacts = publicBiddingFacts(
    isBeforeFirstBid ? { ...input, askTimingWindow: { phase: 'OPENING' } } : input,
    input,
  )
  return SEATS.filter((seat) => mayBid(biddingFacts, seat))
}
