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

/** Where a hand stands. The end of a match is the last `SCORECARD`, not a phase of its own. */
export type MatchPhase = Exclude<TABLE_PHASE, 'MATCH_END'>

export type SeatHands = Readonly<Record<SeatId, readonly Card[]>>

/** One accepted bid. The trump card stays in the bidder's hand. */
export interface LocalBid {
  readonly value: number
  readonly player: SeatId
  readonly trumpCard: Card
}

export interface MatchTrump {
  readonly owner: SeatId
  /** Locked in the owner's hand while the trump is hidden. */
  readonly card: Card
  readonly mode: 'OPEN' | 'CLOSED'
  readonly revealed: boolean
}

export interface MatchTrick {
  readonly winner: SeatId
  /** Four plays in play order. */
  readonly cards: readonly TrickPlay[]
  /** Whether the trump counted in it; one that a card of this very trick opened did. */
  readonly trumpKnown: boolean
}

/** A bid that the person at the device is composing. */
export interface PendingBidPick {
  readonly seat: SeatId
  readonly value: number
  /** A call or counter. */
  readonly isHighAsk: boolean
  /** The card marked as trump for it. */
  readonly trumpCard: Card | null
}

/** The time that the seats have in the running window. */
export interface MatchClock {
  readonly startedAtMs: number
  readonly endsAtMs: number
  readonly totalSec: number
  /** Set once the window has closed: the seats keep showing what was left. */
  readonly stoppedAtMs: number | null
}

export interface BidResultNoticeState {
  readonly bidder: SeatId
  readonly bid: number
  readonly bidderTeam: Team
  readonly source: BID_SOURCE
  readonly untilMs: number
}

/** The owner has laid the locked trump card: the trump will open when the trick ends. */
export interface TrumpOpeningNoticeState {
  readonly owner: SeatId
  readonly untilMs: number
}

export interface LocalHandResult {
  readonly winner: Team
  /**
   * Points that team A and team B have won in the tricks played, then those of cards won face up and face down. Matches
   * that are kept hold them by these names, though nobody asks for them.
   */
  readonly askA: number
  readonly askB: number
  readonly askAOpen: number
  readonly askAClosed: number
  readonly askBOpen: number
  readonly askBClosed: number
  readonly bid: number
  readonly bidder: SeatId
  /** Settled before the eighth trick. */
  readonly endedEarly: boolean
}

/** What the match will do by itself, and when. Whoever drives it needs no other timer. */
export type MatchTimer = { readonly atMs: number } & MatchTask

export type MatchTask =
  | { readonly kind: PlainTask }
  | { readonly kind: 'decideTrump'; readonly source: BID_SOURCE }
  | { readonly kind: 'copyVote'; readonly seat: SeatId; readonly decision: VoteDecision }
  | { readonly kind: 'computerCall'; readonly seat: SeatId; readonly trumpCardId?: string }
  | { readonly kind: 'computerPass'; readonly seat: SeatId }

/** Tasks that need to know nothing but the state in which they find the match. */
export type PlainTask =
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
  | 'computersBid'
  | 'computerTrumpMode'
  | 'computerCard'
  | 'bidNoticeEnd'
  | 'trumpNoticeEnd'

/**
 * A whole match of 304 at one moment. `updateMatch` makes the next one; nobody else writes here. Fields are replaced,
 * never changed inside, so that an older state stays as it was.
 */
export interface MatchState {
  settings: MatchSettings
  phase: MatchPhase
  /** From 1; dealing an invalid hand again keeps it. */
  handNumber: number
  /** This hand number was dealt before and was invalid. */
  redealt: boolean
  dealer: SeatId
  /** The seat to play; in the bidding the seat whose turn it is said to be. */
  activePlayer: SeatId
  /** Seats that a computer player holds now, from the start or for somebody who dropped. */
  computers: Readonly<Record<SeatId, boolean>>
  lifelines: MatchLifelines

  /** Cards not dealt yet. */
  deck: readonly Card[]
  /** In deal order; persons' hands are sorted after each round. */
  hands: SeatHands

  /** Every word of the bidding in order. Who may still speak follows from it. */
  asks: readonly RoomAskEntry[]
  firstBid: LocalBid | null
  highBid: LocalBid | null
  /** The trump card that each seat named with its last bid, until bidding closes. */
  offers: Readonly<Partial<Record<SeatId, Card>>>
  /** No bid counts any more, though the phase has not moved on yet. */
  biddingClosed: boolean
  pick: PendingBidPick | null
  /** From the close of bidding. */
  trump: MatchTrump | null

  trick: readonly TrickPlay[]
  completedTricks: readonly MatchTrick[]
  /** Winner of the trick being collected. */
  collecting: SeatId | null
  /** The card that opens the trump at the end of this trick. */
  openingCard: Card | null
  /** While the opened trump is shown to all. */
  ceremonyEndsAtMs: number | null
  /** From the fourth card of a trick until it is cleared. */
  trickClearsAtMs: number | null

  clock: MatchClock | null
  bidNotice: BidResultNoticeState | null
  trumpNotice: TrumpOpeningNoticeState | null
  invalidHand: { readonly kind: InvalidHandKind; readonly endsAtMs: number } | null

  vote: HandContinuationVote
  /** A hand whose outcome is settled while its losers vote on playing on. */
  settled: EarlyHandEnd | null
  handResult: LocalHandResult | null
  scorecardEndsAtMs: number | null
  /** `finished` after the last scorecard, `abandoned` when everybody left. Nothing happens any more. */
  ending: 'finished' | 'abandoned' | null

  timers: readonly MatchTimer[]
  /** Rises whenever a window starts, the phase changes or the turn passes. */
  actionEpoch: number
}

/** What just happened, for sounds and for reports. */
export type MatchEffect =
  | { readonly kind: 'handStarted'; readonly handNumber: number }
  | { readonly kind: 'cardDealt'; readonly seat: SeatId }
  | { readonly kind: 'bidPlaced'; readonly seat: SeatId; readonly value: number }
  | { readonly kind: 'trumpLocked' | 'trumpRevealed' | 'trickCleared' }
  | { readonly kind: 'cardPlayed'; readonly seat: SeatId }
  | { readonly kind: 'trickWon'; readonly seat: SeatId }
  | { readonly kind: 'handScored'; readonly result: LocalHandResult }
  /** A team has no lifelines left; the last scorecard is still up. */
  | { readonly kind: 'matchOver' }
  /** The last scorecard has gone. */
  | { readonly kind: 'matchFinished' }

/** Why a seat's wish was not granted. */
export type MatchRefusal =
  /** The table has moved on, or is in a pause. */
  | 'movedOn'
  | 'notYourTurn'
  /** The first asker has to bid. */
  | 'mustOpen'
  | 'notABid'
  | 'ownTeamHoldsBid'
  | 'bidTooLow'
  /** The seat has already bid or passed in this window. */
  | 'hasSpoken'
  | 'notYourCard'
  | 'mustFollowSuit'
  | 'trumpLocked'
