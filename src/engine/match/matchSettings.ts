import type { BotLevel } from '../players/botActions'
import type { InvalidHandKind } from '../rules/invalidHands'
import { type MatchLifelines, STARTING_LIFELINES } from '../rules/lifelines'
import type { SeatId } from '../rules/seats'
import type { ASK_WINDOW_PHASE } from '../wire/roomSnapshots'

/** When the cards of one round reach the table, in ms from the start of the round. */
export interface DealPace {
  readonly firstCardMs: number
  readonly everyMs: number
  readonly sortMs: number
}

/** What differs between the tables that play by this engine; everything else is the same at all of them. */
export interface MatchSettings {
  readonly begin: { readonly handNumber: number; readonly lifelines: MatchLifelines }
  /** Cards come one by one; without it a round of four lies on the table at once. */
  readonly dealPace: { readonly first: DealPace; readonly second: DealPace } | null
  /** The time from the checked deal to the first window. `tablesReady` opens it sooner. */
  readonly openAskingMs: { readonly newHand: number; readonly redeal: number }
  /** How long a seat may think about a card. */
  readonly turnSec: number
  readonly invalidHandSec: Readonly<Record<InvalidHandKind, number>>
  /** One person's pass closes the outbid and counter windows; otherwise every seat that may bid is heard. */
  readonly passClosesWindow: boolean
  /** Pause between the last word of the bidding and the choice of an open or closed trump, or the first card. */
  readonly beforeTrumpMs: number
  /** A full trick without a reveal lies this long before it has a winner. */
  readonly resolveTrickMs: number
  /** The losing team of a settled hand is asked whether to play on. */
  readonly continuationVote: boolean
  readonly levels: Readonly<Record<SeatId, BotLevel>>
  /** Stretches or shortens every wait; 1 is the real thing. */
  readonly clockScale: number
}

/** How long the seats are heard in each window of the bidding, at every table. */
export const ASK_WINDOW_SEC: Readonly<Record<ASK_WINDOW_PHASE, number>> = {
  OPENING: 15,
  FIRST_PHASE: 15,
  HIGH_ASK_INITIAL: 20,
  HIGH_ASK: 15,
}

/** The time to choose between an open and a closed trump. */
export const TRUMP_CHOICE_SEC = 13

const WHOLE_MATCH = { handNumber: 1, lifelines: STARTING_LIFELINES }

const STANDARD_LEVELS: MatchSettings['levels'] = { P1: 2, P2: 2, P3: 2, P4: 2 }

/** A match on the device: one person against the computer players. */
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

/** Practice leaves more time to think. The lobby (`hub/modes.ts`) and the learn page tell how much. */
export const PRACTICE_TURN_SEC = 30

/** A table on the game server. */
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
