import { FIRST_PHASE_BIDS, SECOND_PHASE_BIDS } from '../rules/bids'
import { firstAskerAfter, SEATS, type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import type { ASK_WINDOW_PHASE, RoomAskEntry } from '../wire/roomSnapshots'
import type { MatchRefusal, MatchState } from './matchState'

interface StandingBid {
  readonly player: SeatId
  readonly value: number
}

/** The seats that have already bid or passed in this hand. */
export interface SpokenSeats {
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
export interface AskFacts extends SpokenSeats {
  /** The current bidding window; null while no seat may bid. */
  readonly window: ASK_WINDOW_PHASE | null
  /** The seat that opens the bidding. Read only in the opening window. */
  readonly activePlayer: SeatId | null
  readonly currentBid: StandingBid | null
  readonly highBid: StandingBid | null
}

const ASK_WINDOW_OF_PHASE: Readonly<Record<string, ASK_WINDOW_PHASE>> = {
  FIRST_ASK_OPEN: 'OPENING',
  FIRST_OUTBID: 'FIRST_PHASE',
  HIGH_ASK_INITIAL: 'HIGH_ASK_INITIAL',
  HIGH_ASK_COUNTER: 'HIGH_ASK',
}

export function askWindowOf(phase: string): ASK_WINDOW_PHASE | null {
  return ASK_WINDOW_OF_PHASE[phase] ?? null
}

/** Returns the seats that took one of these actions. With `windowPhase`, only that bidding window counts. */
function seatsThat(
  asks: readonly RoomAskEntry[],
  actions: readonly RoomAskEntry['action'][],
  windowPhase?: ASK_WINDOW_PHASE | null,
): Set<SeatId> {
  const seats = new Set<SeatId>()
  for (const ask of asks) {
    if (actions.includes(ask.action) && (!windowPhase || ask.windowPhase === windowPhase)) seats.add(ask.playerId)
  }
  return seats
}

/** Returns the seats that have already bid or passed, from the bidding history. */
export function spokenIn(asks: readonly RoomAskEntry[], window: ASK_WINDOW_PHASE | null): SpokenSeats {
  return {
    phase1Bidders: seatsThat(asks, ['ASK']),
    phase2Bidders: seatsThat(asks, ['CALL_120', 'COUNTER_BID']),
    highAskSkipped: seatsThat(asks, ['PASS_ASK'], 'HIGH_ASK_INITIAL'),
    phase1Passed: seatsThat(asks, ['PASS_ASK'], window),
  }
}

export function askFacts(match: Readonly<MatchState>): AskFacts {
  const window = match.biddingClosed ? null : askWindowOf(match.phase)
  return {
    window,
    activePlayer: match.activePlayer,
    currentBid: match.firstBid,
    highBid: match.highBid,
    ...spokenIn(match.asks, window),
  }
}

/** The public state of the bidding. `currentBid` is the highest bid, whether made on four cards or on eight. */
export interface ToldBidding {
  readonly dealer?: SeatId | null
  readonly currentBid?: { readonly playerId: SeatId; readonly value: number } | null
  readonly askTimingWindow?: { readonly phase: ASK_WINDOW_PHASE } | null
}

export function toldAskFacts({ dealer, currentBid, askTimingWindow }: ToldBidding, spoken: SpokenSeats): AskFacts {
  const { phase1Bidders, phase2Bidders, highAskSkipped, phase1Passed } = spoken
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
function windowBids(facts: AskFacts): { ladder: readonly number[]; standing: StandingBid | null } {
  switch (facts.window) {
    case 'OPENING':
      return { ladder: FIRST_PHASE_BIDS, standing: null }
    case 'FIRST_PHASE':
      return { ladder: FIRST_PHASE_BIDS, standing: facts.currentBid }
    case 'HIGH_ASK_INITIAL':
      return { ladder: SECOND_PHASE_BIDS, standing: null }
    case 'HIGH_ASK':
      return { ladder: SECOND_PHASE_BIDS, standing: facts.highBid }
    default:
      return { ladder: [], standing: null }
  }
}

/** Returns the bid values that beat the highest bid of the current window. */
export function openBidValues(facts: AskFacts): number[] {
  const { ladder, standing } = windowBids(facts)
  return ladder.filter((value) => !standing || value > standing.value)
}

function spokenRefusal(seat: SeatId, bidders: ReadonlySet<SeatId>, passed?: ReadonlySet<SeatId>): MatchRefusal | null {
  return bidders.has(seat) || passed?.has(seat) ? 'hasSpoken' : null
}

function opposes(seat: SeatId, bid: StandingBid | null): boolean {
  return bid !== null && TEAM_OF_SEAT[bid.player] !== TEAM_OF_SEAT[seat]
}

/** Returns the reason why a seat may make no bid at all in the current window; null if it may bid. */
export function speakRefusal(facts: AskFacts, seat: SeatId): MatchRefusal | null {
  switch (facts.window) {
    case 'OPENING':
      return seat === facts.activePlayer ? null : 'notYourTurn'
    case 'FIRST_PHASE':
      if (!opposes(seat, facts.currentBid)) return 'ownTeamHoldsBid'
      return spokenRefusal(seat, facts.phase1Bidders, facts.phase1Passed)
    case 'HIGH_ASK_INITIAL':
      return spokenRefusal(seat, facts.phase2Bidders, facts.highAskSkipped)
    case 'HIGH_ASK':
      if (!opposes(seat, facts.highBid)) return 'ownTeamHoldsBid'
      return spokenRefusal(seat, facts.phase2Bidders, facts.phase1Passed)
    default:
      return 'movedOn'
  }
}

/** True if the seat may bid now and a higher value is left. */
export function mayBid(facts: AskFacts, seat: SeatId): boolean {
  return speakRefusal(facts, seat) === null && openBidValues(facts).length > 0
}

export function bidRefusal(match: Readonly<MatchState>, seat: SeatId, value: number): MatchRefusal | null {
  const facts = askFacts(match)
  const refusal = speakRefusal(facts, seat)
  if (refusal) return refusal
  if (!windowBids(facts).ladder.includes(value)) return 'notABid'
  return openBidValues(facts).includes(value) ? null : 'bidTooLow'
}

export function passRefusal(match: Readonly<MatchState>, seat: SeatId): MatchRefusal | null {
  return speakRefusal(askFacts(match), seat) ?? (match.phase === 'FIRST_ASK_OPEN' ? 'mustOpen' : null)
}

/** Returns the seats that may still bid in the current window. */
export function seatsToHear(match: Readonly<MatchState>): SeatId[] {
  if (!askWindowOf(match.phase)) return []
  const facts = askFacts(match)
  return SEATS.filter((seat) => mayBid(facts, seat))
}
