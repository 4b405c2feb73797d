import type { BotLevel } from '../players/botActions'
import type { InvalidHandKind } from '../rules/invalidHands'
import { type MatchLifelines, STARTING_LIFELINES } from '../rules/lifelines'
import type { SeatId } from '../rules/seats'
import type { ASK_WINDOW_PHASE } from '../wire/roomSnapshots'

/** Timing of one round of dealing, in ms from the start of the round. */
export interface DealPace {
  readonly firstCardMs: number
  readonly everyMs: number
  readonly sortMs: number
}

/** The settings in which matches differ: on the device, in practice and online. */
export interface MatchSettings {
  readonly begin: { readonly handNumber: number; readonly lifelines: MatchLifelines }
  /** Timing of the two rounds of dealing. With null, all cards of a round are dealt at once. */
  readonly dealPace: { readonly first: DealPace; readonly second: DealPace } | null
  /** Delay between the valid deal and the first bidding window. A `tablesReady` event ends it early. */
  readonly openAskingMs: { readonly newHand: number; readonly redeal: number }
  /** Seconds that a player has to play a card. */
  readonly turnSec: number
  readonly invalidHandSec: Readonly<Record<InvalidHandKind, number>>
  /** True if a single pass by a human closes the outbid or counter window; otherwise every seat gets its chance. */
  readonly passClosesWindow: boolean
  /** Pause between the last bid and the choice of an open or closed trump, or the first card. */
  readonly beforeTrumpMs: number
  /** Pause between the fourth card and the winner of the trick, unless the trump reveal is shown. */
  readonly resolveTrickMs: number
  /** Whether the losing team of a hand that is decided early may vote on playing it out. */
  readonly continuationVote: boolean
  readonly levels: Readonly<Record<SeatId, BotLevel>>
  /** Factor for every delay; 1 is normal speed. */
  readonly clockScale: number
}

/** Seconds that the seats have in each bidding window, the same in every match. */
export const ASK_WINDOW_SEC: Readonly<Record<ASK_WINDOW_PHASE, number>> = {
  OPENING: 15,
  FIRST_PHASE: 15,
  HIGH_ASK_INITIAL: 20,
  HIGH_ASK: 15,
}

/** Seconds to choose between an open and a closed trump. */
export const TRUMP_CHOICE_SEC = 13

const WHOLE_MATCH = { handNumber: 1, lifelines: STARTING_LIFELINES }

const STANDARD_LEVELS: MatchSettings['levels'] = { P1: 2, P2: 2, P3: 2, P4: 2 }

/** Settings of a match on the device: one human against bots. */
export const DEVICE_MATCH: MatchSettings = {
  begin: WHOLE_MATCH,
  dealPace: {
    first: { firstCardMs: 400, everyMs: 130, sortMs: 2980 },
    second: { firstCardMs: 300, everyMs: 110, sortMs: 2560 },
  },
  openAskingMs: { newHand: 700, redeal: 700 },
  turnSec: 10,
  invalidHandSec: { D1: 7, D2: 7, D3: 7, D4: 7, D5: 7 },
  passClosesWindow: true,
  beforeTrumpMs: 1900,
  resolveTrickMs: 600,
  continuationVote: false,
  levels: STANDARD_LEVELS,
  clockScale: 1,
}

/** Practice matches give more time to think. The texts in `hub/modes.ts` and on the learn page state this number. */
export const PRACTICE_TURN_SEC = 30

/** Settings of an online match on the game server. */
export const ROOM_MATCH: MatchSettings = {
  begin: WHOLE_MATCH,
  dealPace: null,
  openAskingMs: { newHand: 8000, redeal: 0 },
  turnSec: 10,
  invalidHandSec: { D1: 10, D2: 15, D3: 15, D4: 10, D5: 15 },
  passClosesWindow: false,
  beforeTrumpMs: 0,
  resolveTrickMs: 0,
  continuationVote: false,
  levels: STANDARD_LEVELS,
  clockScale: 1,
}
