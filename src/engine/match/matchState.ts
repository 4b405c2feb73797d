import type { Card } from '../rules/cards'
import type { BID_SOURCE, EarlyHandEnd } from '../rules/handOutcome'
import type { InvalidHandKind } from '../rules/invalidHands'
import type { MatchLifelines } from '../rules/lifelines'
import type { SeatId, Team } from '../rules/seats'
import type { TrickPlay } from '../rules/trick'
import type { TABLE_PHASE } from '../view/tableView'
import type { RoomAskEntry } from '../wire/roomSnapshots'
import type { HandContinuationVote, VoteDecision } from './continuationVote'
import type { MatchSettings } from './matchSettings'

/** The phase of a hand. The end of a match is the last `SCORECARD`, not a phase of its own. */
export type MatchPhase = Exclude<TABLE_PHASE, 'MATCH_END'>

export type SeatHands = Readonly<Record<SeatId, readonly Card[]>>

/** One accepted bid, with the trump card that the bidder has selected. This card stays in the bidder's hand. */
export interface LocalBid {
  readonly value: number
  readonly player: SeatId
  readonly trumpCard: Card
}

export interface MatchTrump {
  readonly owner: SeatId
  /** The trump card. Until the trump suit is revealed, this card is locked in its owner's hand. */
  readonly card: Card
  readonly mode: 'OPEN' | 'CLOSED'
  readonly revealed: boolean
}

export interface MatchTrick {
  readonly winner: SeatId
  /** The four cards of the trick, in play order. */
  readonly cards: readonly TrickPlay[]
  /** True if the trump suit was revealed before or during this trick, so that trump cards could win it. */
  readonly trumpKnown: boolean
}

/** The bid that the human player is selecting. */
export interface PendingBidPick {
  readonly seat: SeatId
  readonly value: number
  /** True for a bid of 120 or more, which is possible once all eight cards are dealt. */
  readonly isHighAsk: boolean
  /** The trump card selected for this bid. */
  readonly trumpCard: Card | null
}

/** The countdown of the current window or turn. */
export interface MatchClock {
  readonly startedAtMs: number
  readonly endsAtMs: number
  readonly totalSec: number
  /**
   * The time at which the countdown was stopped, because the window closed early. The seats continue to show the time
   * that was left.
   */
  readonly stoppedAtMs: number | null
}

export interface BidResultNoticeState {
  readonly bidder: SeatId
  readonly bid: number
  readonly bidderTeam: Team
  readonly source: BID_SOURCE
  readonly untilMs: number
}

/**
 * The notice that the owner of the hidden trump card has played it. This reveals the trump suit at the end of the
 * trick.
 */
export interface TrumpOpeningNoticeState {
  readonly owner: SeatId
  readonly untilMs: number
}

export interface LocalHandResult {
  readonly winner: Team
  /**
   * Card points of team A: `askAOpen` for cards played face up, plus `askAClosed` for cards played face down. Saved
   * matches contain these field names, so the names cannot be changed.
   */
  readonly askA: number
  /** Card points of team B: `askBOpen` for cards played face up, plus `askBClosed` for cards played face down. */
  readonly askB: number
  readonly askAOpen: number
  readonly askAClosed: number
  readonly askBOpen: number
  readonly askBClosed: number
  readonly bid: number
  readonly bidder: SeatId
  /** True if the hand was decided before the eighth trick. */
  readonly endedEarly: boolean
}

/**
 * A scheduled action of the match. The match does not use the browser's timers: its caller has to send a `tick` when
 * the next action is due.
 */
export type MatchTimer = { readonly atMs: number } & MatchTask

export type MatchTask =
  | { readonly kind: SimpleTask }
  | { readonly kind: 'decideTrump'; readonly source: BID_SOURCE }
  | { readonly kind: 'copyVote'; readonly seat: SeatId; readonly decision: VoteDecision }
  | { readonly kind: 'botCall'; readonly seat: SeatId; readonly trumpCardId?: string }
  | { readonly kind: 'botPass'; readonly seat: SeatId }

/** Tasks without parameters. */
export type SimpleTask =
  | 'dealCard'
  | 'sortHands'
  | 'checkDeal'
  | 'redeal'
  | 'openAsking'
  | 'closeFirstPhase'
  | 'openHighAsk'
  | 'closeHighAsk'
  | 'windowEnd'
  | 'resolveTrick'
  | 'clearTrick'
  | 'scorecardEnd'
  | 'voteDeadline'
  | 'botsBid'
  | 'botTrumpMode'
  | 'botCard'
  | 'bidNoticeEnd'
  | 'trumpNoticeEnd'

/**
 * The complete state of a match of 304. Only `updateMatch` writes to it. Fields are replaced and never mutated, so
 * older states stay valid.
 */
export interface MatchState {
  settings: MatchSettings
  phase: MatchPhase
  /** Counted from 1. A hand that is dealt again keeps its number. */
  handNumber: number
  /** True if this hand was dealt again because the first deal was invalid. */
  redealt: boolean
  dealer: SeatId
  /** The seat that plays the next card, or that opens the first round of bidding. */
  activePlayer: SeatId
  /** Seats played by a bot now, from the start or for a disconnected human. */
  bots: Readonly<Record<SeatId, boolean>>
  lifelines: MatchLifelines

  /** Cards that have not been dealt yet. */
  deck: readonly Card[]
  /** Bots' hands are in deal order; human players' hands are sorted after each round of dealing. */
  hands: SeatHands

  /** All bids and passes of this hand, in order. They determine which seats may still bid. */
  bidHistory: readonly RoomAskEntry[]
  firstBid: LocalBid | null
  highBid: LocalBid | null
  /** The trump card of each seat's last bid, until the bidding closes. */
  offeredTrumpCards: Readonly<Partial<Record<SeatId, Card>>>
  /** True once bids are rejected, even if `phase` is still a bidding phase. */
  biddingClosed: boolean
  pick: PendingBidPick | null
  /** The trump card and its owner. Set when the bidding closes. */
  trump: MatchTrump | null

  trick: readonly TrickPlay[]
  completedTricks: readonly MatchTrick[]
  /** The winner of the trick that is being collected. */
  collecting: SeatId | null
  /** The card of this trick that will reveal the trump suit when the trick ends. */
  openingCard: Card | null
  /** The time at which the reveal of the trump suit ends; null if no reveal is shown. */
  ceremonyEndsAtMs: number | null
  /** The time at which the complete trick is cleared; null until its fourth card is played. */
  trickClearsAtMs: number | null

  clock: MatchClock | null
  bidNotice: BidResultNoticeState | null
  trumpNotice: TrumpOpeningNoticeState | null
  invalidHand: { readonly kind: InvalidHandKind; readonly endsAtMs: number } | null

  vote: HandContinuationVote
  /** Result of a hand that is already decided. Set while the losing team votes on playing the remaining tricks. */
  earlyResult: EarlyHandEnd | null
  handResult: LocalHandResult | null
  scorecardEndsAtMs: number | null
  /**
   * How the match has ended: `finished` after the last scorecard, `abandoned` if all players have left. An ended match
   * no longer changes.
   */
  ending: 'finished' | 'abandoned' | null

  timers: readonly MatchTimer[]
  /** Incremented whenever a window opens, the phase changes or the turn passes. */
  actionEpoch: number
}

/** Events of an update, used for sounds and statistics. */
export type MatchEffect =
  | { readonly kind: 'handStarted'; readonly handNumber: number }
  | { readonly kind: 'cardDealt'; readonly seat: SeatId }
  | { readonly kind: 'bidPlaced'; readonly seat: SeatId; readonly value: number }
  | { readonly kind: 'trumpLocked' | 'trumpRevealed' | 'trickCleared' }
  | { readonly kind: 'cardPlayed'; readonly seat: SeatId }
  | { readonly kind: 'trickWon'; readonly seat: SeatId }
  | { readonly kind: 'handScored'; readonly result: LocalHandResult }
  /** A team has no lifelines left; the last scorecard is still shown. */
  | { readonly kind: 'matchOver' }
  /** The last scorecard has closed. */
  | { readonly kind: 'matchFinished' }

/** Why a player's action was rejected. */
export type MoveError =
  /** The phase has changed, or the table is in a pause. */
  | 'movedOn'
  | 'notYourTurn'
  /** The first player has to open the bidding and may not pass. */
  | 'mustOpen'
  | 'notABid'
  | 'ownTeamHoldsBid'
  | 'bidTooLow'
  /** The seat has already bid or passed in this window. */
  | 'hasSpoken'
  | 'notYourCard'
  | 'mustFollowSuit'
  | 'trumpLocked'
