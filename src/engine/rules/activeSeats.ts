/*
 * Works out whose turn it is from a snapshot of the hand. The checks run from the most specific
 * state to the most general: a running trick, then a single player's trump decision, then the
 * bidding window. Without a window, only the first asker can act, and only before there is a bid.
 */
import type { ASK_WINDOW_PHASE, ROOM_PHASE } from '../wire/roomSnapshots'
import { firstAskerAfter, SEATS, type SeatId, TEAM_OF_SEAT } from './seats'

export interface ActiveSeatsInput {
  readonly phase: ROOM_PHASE
  readonly currentBid?: { readonly playerId: SeatId; readonly value: number } | null
  readonly askTimingWindow?: { readonly phase: ASK_WINDOW_PHASE } | null
  readonly currentTrick?: { readonly turn: SeatId } | null
  readonly dealer?: SeatId | null
  readonly phase1Bidders: ReadonlySet<SeatId>
  /** Seats that have called or countered in the high ask. */
  readonly phase2Bidders: ReadonlySet<SeatId>
  readonly highAskSkipped: ReadonlySet<SeatId>
  readonly phase1Passed?: ReadonlySet<SeatId>
  readonly openTrumpDecisionActor?: SeatId | null
  readonly pendingTrumpSelectionActor?: SeatId | null
}

/** The seats that may act now, in the order P1 to P4. */
export function activeSeats(input: ActiveSeatsInput): SeatId[] {
  const { phase, currentBid, askTimingWindow, currentTrick, dealer, phase1Bidders, phase2Bidders } = input
  // Between tricks nobody may act, even if one of the trump actors below is still set.
  if (phase === 'PLAYING') return currentTrick ? [currentTrick.turn] : []
  if (input.openTrumpDecisionActor) return [input.openTrumpDecisionActor]
  if (input.pendingTrumpSelectionActor) return [input.pendingTrumpSelectionActor]

  const firstAsker = dealer ? [firstAskerAfter(dealer)] : []
  // Empty without a bid. With a ceiling of 100, a bid of 90 leaves the bidder's opponents in play,
  // while a bid of 100 leaves nobody, as no higher bid fits this phase.
  const opponentsBelow = (ceiling: number) =>
    !currentBid || currentBid.value >= ceiling
      ? []
      : SEATS.filter((seat) => TEAM_OF_SEAT[seat] !== TEAM_OF_SEAT[currentBid.playerId])

  switch (askTimingWindow?.phase) {
    case undefined:
      return phase === 'FIRST_ASKING' && !currentBid ? firstAsker : []
    case 'OPENING':
      return firstAsker
    case 'FIRST_PHASE':
      return opponentsBelow(100).filter((seat) => !phase1Bidders.has(seat) && !input.phase1Passed?.has(seat))
    case 'HIGH_ASK_INITIAL':
      // Both teams may call here, with or without a current bid.
      return SEATS.filter((seat) => !phase2Bidders.has(seat) && !input.highAskSkipped.has(seat))
    case 'HIGH_ASK':
      return opponentsBelow(150).filter((seat) => !phase2Bidders.has(seat))
    default:
      return []
  }
}
