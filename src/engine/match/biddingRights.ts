import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../rules/bids'
import { firstAskerAfter, SEATS, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import type { ASK_WINDOW_PHASE, RoomAskEntry } from '../wire/roomSnapshots'
import type { MatchState, MoveError } from './matchState'

interface HighestBid {
  readonly player: SeatId
  readonly value: number
}

/** The seats that have already bid or passed in this hand. */
export interface SeatsThatActed {
  readonly phase1Bidders: ReadonlySet<SeatId>
  readonly phase2Bidders: ReadonlySet<SeatId>
  /** Seats that passed while 120 or more could be called. */
  readonly highAskSkipped: ReadonlySet<SeatId>
  /**
   * Seats that passed in the current outbid or counter window. An online table keeps this window open until each seat
   * has bid or passed.
   */
  readonly phase1Passed?: ReadonlySet<SeatId>
}

/** The facts that decide which seats may still bid. */
export interface BiddingFacts extends SeatsThatActed {
  /** The current bidding window; null while no seat may bid. */
  readonly window: ASK_WINDOW_PHASE | null
  /** The seat that opens the bidding. Used in the opening window only. */
  readonly activePlayer: SeatId | null
  readonly currentBid: HighestBid | null
  readonly highBid: HighestBid | null
}

const BIDDING_WINDOW_OF_PHASE: Readonly<Record<string, ASK_WINDOW_PHASE>> = {
  FIRST_ASK_OPEN: 'OPENING',
  FIRST_OUTBID: 'FIRST_PHASE',
  HIGH_ASK_INITIAL: 'HIGH_ASK_INITIAL',
  HIGH_ASK_COUNTER: 'HIGH_ASK',
}

export function biddingWindowOf(phase: string): ASK_WINDOW_PHASE | null {
  return BIDDING_WINDOW_OF_PHASE[phase] ?? null
}

/**
 * Returns the seats that have taken one of the given actions in this hand. With `windowPhase`, only actions in that
 * bidding window count.
 */
function seatsWithAction(
  bidHistory: readonly RoomAskEntry[],
  actions: readonly RoomAskEntry['action'][],
  windowPhase?: ASK_WINDOW_PHASE | null,
): Set<SeatId> {
  const seats = new Set<SeatId>()
  for (const entry of bidHistory) {
    if (actions.includes(entry.action) && (!windowPhase || entry.windowPhase === windowPhase)) seats.add(entry.playerId)
  }
  return seats
}

/** Returns the seats that have already bid or passed, from the bidding history. */
export function seatsThatActed(bidHistory: readonly RoomAskEntry[], window: ASK_WINDOW_PHASE | null): SeatsThatActed {
  return {
    phase1Bidders: seatsWithAction(bidHistory, ['ASK']),
    phase2Bidders: seatsWithAction(bidHistory, ['CALL_120', 'COUNTER_BID']),
    highAskSkipped: seatsWithAction(bidHistory, ['PASS_ASK'], 'HIGH_ASK_INITIAL'),
    phase1Passed: seatsWithAction(bidHistory, ['PASS_ASK'], window),
  }
}

export function biddingFacts(match: Readonly<MatchState>): BiddingFacts {
  const window = match.biddingClosed ? null : biddingWindowOf(match.phase)
  return {
    window,
    activePlayer: match.activePlayer,
    currentBid: match.firstBid,
    highBid: match.highBid,
    ...seatsThatActed(match.bidHistory, window),
  }
}

/**
 * The state of the bidding that all players know. `currentBid` is the highest bid of the hand, from either round of
 * bidding.
 */
export interface PublicBidding {
  readonly dealer?: SeatId | null
  readonly currentBid?: { readonly playerId: SeatId; readonly value: number } | null
  readonly askTimingWindow?: { readonly phase: ASK_WINDOW_PHASE } | null
}

export function publicBiddingFacts(
  { dealer, currentBid, askTimingWindow }: PublicBidding,
  actedSeats: SeatsThatActed,
): BiddingFacts {
  const { phase1Bidders, phase2Bidders, highAskSkipped, phase1Passed } = actedSeats
  const bid = currentBid ? { player: currentBid.playerId, value: currentBid.value } : null
  return {
    window: askTimingWindow?.phase ?? null,
    activePlayer: dealer ? firstAskerAfter(dealer) : null,
    currentBid: bid,
    highBid: bid && bid.value >= SECOND_PHASE_BIDS[0] ? bid : null,
    ...{ phase1Bidders, phase2Bidders, highAskSkipped, phase1Passed },
  }
}

/** Returns the bid values of the current window and the bid that has to be beaten. */
function bidsOfWindow(facts: BiddingFacts): { ladder: readonly number[]; bidToBeat: HighestBid | null } {
  switch (facts.window) {
    case 'OPENING':
      return { ladder: FIRST_PHASE_BIDS, bidToBeat: null }
    case 'FIRST_PHASE':
      return { ladder: FIRST_PHASE_BIDS, bidToBeat: facts.currentBid }
    case 'HIGH_ASK_INITIAL':
      return { ladder: SECOND_PHASE_BIDS, bidToBeat: null }
    case 'HIGH_ASK':
      return { ladder: SECOND_PHASE_BIDS, bidToBeat: facts.highBid }
    default:
      return { ladder: [], bidToBeat: null }
  }
}

/** Returns the bid values that beat the highest bid of the current window. */
export function higherBidValues(facts: BiddingFacts): number[] {
  const { ladder, bidToBeat } = bidsOfWindow(facts)
  return ladder.filter((value) => !bidToBeat || value > bidToBeat.value)
}

function alreadyBidError(seat: SeatId, bidders: ReadonlySet<SeatId>, passed?: ReadonlySet<SeatId>): MoveError | null {
  return bidders.has(seat) || passed?.has(seat) ? 'hasSpoken' : null
}

function isOpponentOfBidder(seat: SeatId, bid: HighestBid | null): boolean {
  return bid !== null && TEAM_OF_SEAT[bid.player] !== TEAM_OF_SEAT[seat]
}

/** Returns the reason why a seat may make no bid at all in the current window; null if it may bid. */
export function biddingTurnError(facts: BiddingFacts, seat: SeatId): MoveError | null {
  switch (facts.window) {
    case 'OPENING':
      return seat === facts.activePlayer ? null : 'notYourTurn'
    case 'FIRST_PHASE':
      if (!isOpponentOfBidder(seat, facts.currentBid)) return 'ownTeamHoldsBid'
      return alreadyBidError(seat, facts.phase1Bidders, facts.phase1Passed)
    case 'HIGH_ASK_INITIAL':
      return alreadyBidError(seat, facts.phase2Bidders, facts.highAskSkipped)
    case 'HIGH_ASK':
      if (!isOpponentOfBidder(seat, facts.highBid)) return 'ownTeamHoldsBid'
      return alreadyBidError(seat, facts.phase2Bidders, facts.phase1Passed)
    default:
      return 'movedOn'
  }
}

/** True if the seat may bid now and a higher value is left. */
export function mayBid(facts: BiddingFacts, seat: SeatId): boolean {
  return biddingTurnError(facts, seat) === null && higherBidValues(facts).length > 0
}

export function bidError(match: Readonly<MatchState>, seat: SeatId, value: number): MoveError | null {
  const facts = biddingFacts(match)
  const error = biddingTurnError(facts, seat)
  if (error) return error
  if (!bidsOfWindow(facts).ladder.includes(value)) return 'notABid'
  return higherBidValues(facts).includes(value) ? null : 'bidTooLow'
}

export function passError(match: Readonly<MatchState>, seat: SeatId): MoveError | null {
  return biddingTurnError(biddingFacts(match), seat) ?? (match.phase === 'FIRST_ASK_OPEN' ? 'mustOpen' : null)
}

/** Returns the seats that may still bid in the current window. */
export function seatsYetToBid(match: Readonly<MatchState>): SeatId[] {
  if (!biddingWindowOf(match.phase)) return []
  const facts = biddingFacts(match)
  return SEATS.filter((seat) => mayBid(facts, seat))
}
