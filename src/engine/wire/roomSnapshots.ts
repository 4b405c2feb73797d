import type { Card, Suit } from '../rules/cards'
import type { SeatId, TEAM_ID } from '../rules/seats'

/**
 * The state of an online table as the game server sends it. Every snapshot is a whole state: the page replaces its
 * copy, never merges. Absent optional fields are left out, never null; fields ending in `Ms` are epoch milliseconds
 * on the server's clock.
 */

/** The server chooses the ids; the page compares cards by id only. */
export type RoomCard = Card

export const ROOM_PHASE = {
  /** Seats are being taken. */
  LOBBY: 'LOBBY',
  /** First four cards dealt: opening ask and first-phase overbids. */
  FIRST_ASKING: 'FIRST_ASKING',
  /** All eight cards: high ask, counter bids, and the choice between an open and a closed trump. */
  FIRST_ASKING_COMPLETE: 'FIRST_ASKING_COMPLETE',
  /** Tricks are played. */
  PLAYING: 'PLAYING',
  /** The hand is invalid and will be dealt again. */
  INVALID_HAND: 'INVALID_HAND',
  /** The hand is scored and its scorecard is up. The match is over when a team's lifelines are at 0. */
  CLOSED: 'CLOSED',
} as const
export type ROOM_PHASE = (typeof ROOM_PHASE)[keyof typeof ROOM_PHASE]

export type ASK_WINDOW_PHASE = 'OPENING' | 'FIRST_PHASE' | 'HIGH_ASK_INITIAL' | 'HIGH_ASK'

export interface RoomPublicSnapshot {
  /** The six-character table code. */
  roomId: string
  hostPlayerId: SeatId
  /** A page that meets a phase outside `ROOM_PHASE` shows its fallback panel. */
  phase: ROOM_PHASE
  /** Rises with every change of the room. */
  revision: number
  /** The server's clock as it sent this, for devices whose own is wrong. */
  serverTimeMs?: number
  /** From 1; dealing an invalid hand again keeps it. */
  handNumber: number
  /** Another one with each question to the table: a higher bid, the next turn. Commands name the one they answer. */
  actionEpoch?: number
  /** True when the match ended without a result. */
  abandoned?: boolean
  /** One entry for each occupied seat. In the lobby after a match the computer players sit there already. */
  players: readonly RoomPlayer[]
  /** The first asker is the seat after the dealer. */
  dealer?: SeatId
  askTimingWindow?: RoomAskWindow
  /** Every bidding action of the hand in order; the page works out from it who may still act. */
  askHistory?: readonly RoomAskEntry[]
  /** The highest bid so far. A first-phase bid stays until a call replaces it. */
  currentBid?: RoomBid
  /** Set with the final bid when the bidding closes. */
  askingWinner?: SeatId
  finalBidder?: SeatId
  finalBidValue?: number
  finalBidTeam?: TEAM_ID
  /** Set from the close of bidding. */
  trumpOwner?: SeatId
  trumpMode?: 'OPEN' | 'HIDDEN'
  /** Given only once the trump is revealed. */
  trumpSuit?: Suit
  trumpRevealed?: boolean
  /** End of the pause after a reveal. */
  trumpRevealPauseUntilMs?: number
  /** Present while the trump owner chooses between open and closed. */
  openTrumpDecisionDeadlineMs?: number
  currentTrick?: RoomTrick
  completedTricks?: readonly RoomCompletedTrick[]
  completedTrickCount?: number
  /** Present while a finished trick lies on the table; no card can be played then. */
  trickClearDeadlineMs?: number
  turnTimeout?: { deadlineMs: number; expectedPlayerId: SeatId }
  /** Lifelines left, 10 each from the start; 0 in `CLOSED` means that the match is over. */
  matchScore?: Record<TEAM_ID, number>
  scorecardDeadlineMs?: number
  invalidHandDeadlineMs?: number
  /** One of `INVALID_HAND_WIRE_TYPE`; the page shows any other text as the first kind. */
  invalidHandInfo?: { type: string }
  trumpOpeningNotice?: { owner: SeatId; untilMs: number }
  bidResultNotice?: RoomBidResultNotice
  /** How the hand ended by all its cards, in `CLOSED`: those included whose faces the page never saw. */
  handResult?: RoomHandResult
  /** Computer players take the free seats some time after everybody in the lobby is ready. */
  fillsSeats?: boolean
  /**
   * Names of those who want to play again and are on their way to this lobby. The match begins by itself as soon as they
   * are here and everybody is ready.
   */
  awaits?: readonly string[]
  /** Who wants to play again, once the match has a winner. */
  rematch?: RoomRematch
}

export interface RoomRematch {
  /** Computer players are `confirmed` from the start, and so are `freeSeats`; a person may vote anew. */
  votes: Record<SeatId, 'idle' | 'confirmed' | 'left'>
  /** When the time for the vote is over, once somebody has voted. */
  endsAtMs?: number
  /**
   * Those whose people left or are away, once all others have voted, at the latest `REMATCH_WINDOW_MS` after the first
   * vote: nobody waits for them any longer, and at the next table a computer player sits there.
   */
  freeSeats?: readonly SeatId[]
  /** Code of the next table, once the host has announced it. */
  roomCode?: string
  /** The match there has begun: nobody can follow any more. */
  hasBegun?: true
}

export interface RoomPlayer {
  playerId: SeatId
  displayName: string
  teamId: TEAM_ID
  /** During a match false only for somebody whom the host took along, until they play. */
  ready: boolean
  /** A computer player from the start. */
  isBot: boolean
  /** A computer player holds a dropped person's seat. */
  botTookOver: boolean
  /** The person has given up the match, or been away for too long: whoever leaves now lets them down no more. */
  hasLeft?: true
  connected: boolean
  handSize: number
  /** Account of a signed-in person, so that their profile can be shown. */
  authUserId?: string
  /** The person may be signed in: the server has yet to hear it from the backend. */
  isUnnamed?: true
  /** When the person dropped, for the countdowns at the seat. */
  droppedAtMs?: number
}

export interface RoomAskWindow {
  phase: ASK_WINDOW_PHASE
  deadlineMs: number
  /** In `OPENING`, the team that may open. */
  askingTeam: TEAM_ID
}

export interface RoomAskEntry {
  action: 'ASK' | 'CALL_120' | 'COUNTER_BID' | 'PASS_ASK'
  playerId: SeatId
  /** The window that was open at that moment. */
  windowPhase: ASK_WINDOW_PHASE
}

export interface RoomBid {
  playerId: SeatId
  value: number
  teamId: TEAM_ID
}

export interface RoomPlayedCard {
  playerId: SeatId
  /** Left out while the card lies face down and unrevealed. */
  card?: RoomCard
  /** The card was played face down. */
  closed?: boolean
  /** That face-down card was a trump and revealed the trump. */
  closedRevealedTrump?: boolean
}

export interface RoomTrick {
  trickNumber: number
  leader: SeatId
  turn: SeatId
  playedCards: readonly RoomPlayedCard[]
}

export interface RoomCompletedTrick {
  winner: SeatId
  playedCards: readonly RoomPlayedCard[]
}

export interface RoomBidResultNotice {
  bidder: SeatId
  bidderTeam: 'A' | 'B'
  bid: number
  source: 'FIRST_4_CARDS' | 'AFTER_8_CARDS'
  untilMs: number
}

export interface RoomHandResult {
  winnerTeam: TEAM_ID
  points: Record<TEAM_ID, number>
  /** The hand was settled before its eighth trick. */
  endedEarly: boolean
}

/** What one seat alone may know. A page ignores a snapshot whose `selfPlayerId` is not its own seat. */
export interface RoomPrivateSnapshot {
  selfPlayerId: SeatId
  /** The cards held, without the one that the seat has offered or locked as trump. */
  hand: readonly RoomCard[]
  /** The face-down trump card while the seat owns a hidden trump. */
  closedTrumpCard?: RoomCard
  /** The card that the seat offered with its bid. */
  pendingBidCard?: RoomCard
  /** Face-down cards of other seats that this seat may see. */
  privatePeekCards?: readonly { playerId: SeatId; card: RoomCard }[]
}

/** How the five kinds of invalid hands are spelt in `invalidHandInfo`. */
export const INVALID_HAND_WIRE_TYPE = {
  D1: 'D1_FIRST_ASKER_BELOW_10_POINTS',
  D2: 'D2_ALL_ONE_SUIT',
  D3: 'D3_NO_OPPONENT_TRUMP',
  D4: 'D4_FOUR_JACKS',
  D5: 'D5_BELOW_10_POINTS',
} as const
