import type { BotLevel } from '../players/botActions'
import type { InvalidHandKind } from '../rules/invalidHands'
import { type MatchLifelines, STARTING_LIFELINES } from '../rules/lifelines'
import type { SeatId } from '../rules/seats'
import type { ASK_WINDOW_PHASE } from '../wire/roomSnapshots'

/**
 * The timing of one round of dealing. `firstCardMs` and `sortMs` count from the start of the round; `cardIntervalMs` is
 * the time between two cards.
 */
export interface DealTiming {
  readonly firstCardMs: number
  readonly cardIntervalMs: number
  readonly sortMs: number
}

/** The settings in which local, practice and online matches differ. */
export interface MatchSettings {
  readonly begin: { readonly handNumber: number; readonly lifelines: MatchLifelines }
  /** Timing of the two rounds of dealing. If it is null, all cards of a round are dealt at once. */
  readonly dealTiming: { readonly first: DealTiming; readonly second: DealTiming } | null
  /** Delay between a valid deal and the first bidding window. A `tablesReady` event ends it early. */
  readonly openBiddingMs: { readonly newHand: number; readonly redeal: number }
  /** Seconds that a player has to play a card. No other decision has less time. */
  readonly turnSeconds: number
  readonly invalidHandSec: Readonly<Record<InvalidHandKind, number>>
  /**
   * True if the outbid or counter window closes as soon as one human player passes. If false, it stays open until each
   * seat has bid or passed.
   */
  readonly passClosesWindow: boolean
  /** Pause after the bidding. Then the first trick starts, unless the winner may choose an open or closed trump. */
  readonly beforeTrumpMs: number
  /**
   * Pause between the fourth card of a trick and the announcement of its winner. If the trick reveals the trump suit,
   * the reveal is shown instead of this pause.
   */
  readonly trickPauseMs: number
  /** Whether the losing team of a hand that is decided early may vote on playing it out. */
  readonly continuationVote: boolean
  readonly levels: Readonly<Record<SeatId, BotLevel>>
  /** Factor for every delay; 1 is normal speed. */
  readonly clockScale: number
}

/** Seconds that the seats have in each bidding window, unless the match gives more time for every decision. */
export const BIDDING_WINDOW_SECONDS: Readonly<Record<ASK_WINDOW_PHASE, number>> = {
  OPENING: 15,
  FIRST_PHASE: 15,
  HIGH_ASK_INITIAL: 20,
  HIGH_ASK: 15,
}

/** Seconds to choose between an open and a closed trump, unless the match gives more time for every decision. */
export const TRUMP_CHOICE_SECONDS = 13

/** The longest time for which the scorecard of a hand stays open. */
export const SCORECARD_MS = 10_000

const NEW_MATCH_START = { handNumber: 1, lifelines: STARTING_LIFELINES }

const STANDARD_LEVELS: MatchSettings['levels'] = { P1: 2, P2: 2, P3: 2, P4: 2 }

/** Settings of a match on the device: one human against bots. */
export const LOCAL_MATCH_SETTINGS: MatchSettings = {
  begin: NEW_MATCH_START,
  dealTiming: {
    first: { firstCardMs: 400, cardIntervalMs: 130, sortMs: 2980 },
    second: { firstCardMs: 300, cardIntervalMs: 110, sortMs: 2560 },
  },
  openBiddingMs: { newHand: 700, redeal: 700 },
  turnSeconds: 10,
  invalidHandSec: { D1: 7, D2: 7, D3: 7, D4: 7, D5: 7 },
  passClosesWindow: true,
  beforeTrumpMs: 1900,
  trickPauseMs: 600,
  continuationVote: false,
  levels: STANDARD_LEVELS,
  clockScale: 1,
}

/**
 * Practice matches give more time to think, for bids as well as for cards. The texts in `hub/modes.ts` and on the learn
 * page state this number.
 */
export const PRACTICE_TURN_SECONDS = 30

/** Settings of an online match on the game server. */
export const ONLINE_MATCH_SETTINGS: MatchSettings = {
  begin: NEW_MATCH_START,
  dealTiming: null,
  openBiddingMs: { newHand: 8000, redeal: 0 },
  turnSeconds: 10,
  invalidHandSec: { D1: 10, D2: 15, D3: 15, D4: 10, D5: 15 },
  passClosesWindow: false,
  beforeTrumpMs: 0,
  trickPauseMs: 0,
  continuationVote: false,
  levels: STANDARD_LEVELS,
  clockScale: 1,
}
