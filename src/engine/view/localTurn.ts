import { activeSeats } from '../match/activeSeats'
import { type BiddingFacts, biddingWindowOf, higherBidValues, mayBid } from '../match/biddingRights'
import type { LOCAL_PHASE, LocalMatchState, LocalViewOptions } from '../match/localMatch'
import type { SeatId } from '../rules/seats'
import type { ROOM_PHASE } from '../wire/roomSnapshots'

export interface LocalBidTurn {
  readonly isLocalActive: boolean
  readonly canPass: boolean
  /** True if a pass closes the bidding window, also for the partner. Only calls of 120 are up to each player. */
  readonly passCountsForPartner: boolean
}

export interface LocalBidding extends Omit<BiddingFacts, 'window'> {
  readonly phase: LOCAL_PHASE
  readonly me: SeatId
  /** True while no seat can bid, even if `phase` is still a bidding phase. */
  readonly biddingClosed?: boolean
}

function biddingFactsOf(bidding: LocalBidding): BiddingFacts {
  return { ...bidding, window: bidding.biddingClosed ? null : biddingWindowOf(bidding.phase) }
}

/**
 * Returns whether the human player may bid now, and whether passing is possible. The first player has to open the
 * bidding.
 */
export function localBidTurn(bidding: LocalBidding): LocalBidTurn {
  const isLocalActive = mayBid(biddingFactsOf(bidding), bidding.me)
  const canPass = isLocalActive && bidding.phase !== 'FIRST_ASK_OPEN'
  return { isLocalActive, canPass, passCountsForPartner: canPass && bidding.phase !== 'HIGH_ASK_INITIAL' }
}

/** Returns the bid values that the player can choose now. */
export function localBidValues(bidding: LocalBidding): number[] {
  return higherBidValues(biddingFactsOf(bidding))
}

const ROOM_PHASE_OF: Readonly<Partial<Record<LOCAL_PHASE, ROOM_PHASE>>> = {
  PLAYING: 'PLAYING',
  TRICK_PAUSE: 'PLAYING',
  SCORECARD: 'CLOSED',
  HAND_COMPLETE: 'CLOSED',
  MATCH_COMPLETE: 'CLOSED',
  HIGH_ASK_INITIAL: 'FIRST_ASKING_COMPLETE',
  HIGH_ASK_COUNTER: 'FIRST_ASKING_COMPLETE',
  OPEN_CLOSED_DECISION: 'FIRST_ASKING_COMPLETE',
}

/** Returns the seats that may act now. */
export function localActiveSeats(state: LocalMatchState, options: LocalViewOptions): Set<SeatId> {
  const { phase, activePlayer, dealer, pendingPick } = state
  const askWindow = biddingWindowOf(phase)
  if (askWindow && state.biddingClosed) return new Set()
  const bid = state.highBid ?? state.currentBid
  const seats = activeSeats({
    phase: ROOM_PHASE_OF[phase] ?? 'FIRST_ASKING',
    currentBid: bid && { playerId: bid.player, value: bid.value },
    askTimingWindow: askWindow && { phase: askWindow },
    currentTrick: { turn: activePlayer },
    dealer,
    phase1Bidders: options.phase1Bidders,
    phase2Bidders: options.phase2Bidders,
    highAskSkipped: options.highAskSkipped,
    openTrumpDecisionActor: phase === 'OPEN_CLOSED_DECISION' ? bid?.player : null,
    pendingTrumpSelectionActor: pendingPick ? bid?.player : null,
  })
  return new Set(seats)
}
