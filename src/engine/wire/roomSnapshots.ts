import type { Card, Suit } from '../rules/cards'
import type { SeatId, TEAM_ID } from '../rules/seats'

/**
 * The state of an online table as the game server sends it. Every snapshot is complete: the page replaces its copy and
 * never merges. Optional fields are left out, never null. Fields ending in `Ms` are epoch milliseconds on the server's
 * clock.
 */

/**
 * A card of an online match. The server uses other ids than matches on the device, so compare only ids from the server.
 */
export type RoomCard = Card

export const ROOM_PHASE = {
  /** Players are joining. */
  LOBBY: 'LOBBY',
  /** The first four cards are dealt; the seats bid up to 100. */
  FIRST_ASKING: 'FIRST_ASKING',
  /** All eight cards are dealt. The seats may bid 120 or more; then the winner may choose to show the trump card. */
  FIRST_ASKING_COMPLETE: 'FIRST_ASKING_COMPLETE',
  /** Tricks are played. */
  PLAYING: 'PLAYING',
  /** The hand is invalid and will be dealt again. */
  INVALID_HAND: 'INVALID_HAND',
  /** The hand is scored and its scorecard is shown. The match is over when a team has no lifelines left. */
  CLOSED: 'CLOSED',
} as const
export type ROOM_PHASE = (typeof ROOM_PHASE)[keyof typeof ROOM_PHASE]

export type ASK_WINDOW_PHASE = 'OPENING' | 'FIRST_PHASE' | 'HIGH_ASK_INITIAL' | 'HIGH_ASK'

export interface RoomPublicSnapshot {
  /** The six-character room code. */
  roomId: string
  hostPlayerId: SeatId
  /** The phase of the room. If the page does not know the phase, it shows a fallback panel instead of the table. */
  phase: ROOM_PHASE
  /** Incremented with every change of the room. */
  revision: number
  /** The server's time when it sent the snapshot, for devices whose clock is wrong. */
  serverTimeMs?: number
  /** Counted from 1. A hand that is dealt again keeps its number. */
  handNumber: number
  /**
   * Incremented with each higher bid and each turn. Game commands contain this number, so that the server can reject
   * outdated ones.
   */
  actionEpoch?: number
  /** True when the match ended without a result. */
  abandoned?: boolean
  /** One entry per occupied seat. In the lobby of a rematch this includes the bots. */
  players: readonly RoomPlayer[]
  /** The dealer of the hand. The next seat opens the bidding. */
  dealer?: SeatId
  askTimingWindow?: RoomAskWindow
  /** Every bid and pass of the hand, in order. The page derives from them which seats may still act. */
  askHistory?: readonly RoomAskEntry[]
  /** The highest bid so far, from either round of bidding. */
  currentBid?: RoomBid
  /** The seat that won the bidding. This field and the next three are set when the bidding closes. */
  askingWinner?: SeatId
  finalBidder?: SeatId
  finalBidValue?: number
  finalBidTeam?: TEAM_ID
  /** The seat that won the bidding. This field and the next one are set when the bidding closes. */
  trumpOwner?: SeatId
  trumpMode?: 'OPEN' | 'HIDDEN'
  /** The trump suit. Missing until it is revealed. */
  trumpSuit?: Suit
  trumpRevealed?: boolean
  /** End of the pause in which the table shows the revealed trump suit. */
  trumpRevealPauseUntilMs?: number
  /** The deadline for choosing whether to show the trump card to all players. Set only during this choice. */
  openTrumpDecisionDeadlineMs?: number
  currentTrick?: RoomTrick
  completedTricks?: readonly RoomCompletedTrick[]
  completedTrickCount?: number
  /** The time at which a finished trick is removed from the table. No card can be played until then. */
  trickClearDeadlineMs?: number
  turnTimeout?: { deadlineMs: number; expectedPlayerId: SeatId }
  /** Remaining lifelines; each team starts with 10. A team at 0 in the phase `CLOSED` has lost the match. */
  matchScore?: Record<TEAM_ID, number>
  scorecardDeadlineMs?: number
  invalidHandDeadlineMs?: number
  /** One of `INVALID_HAND_WIRE_TYPE`. Unknown values are treated like `D1`. */
  invalidHandInfo?: { type: string }
  trumpOpeningNotice?: { owner: SeatId; untilMs: number }
  bidResultNotice?: RoomBidResultNotice
  /** The winner and the points of the hand, set in the phase `CLOSED`. The points include all face-down cards. */
  handResult?: RoomHandResult
  /** True if bots will take the free seats some time after all players in the lobby are ready. */
  fillsSeats?: boolean
  /**
   * Names of players who voted for a rematch and have not yet joined this lobby. The match starts automatically when
   * these players have joined and all players are ready.
   */
  awaits?: readonly string[]
  /** The votes on a rematch, once the match has a winner. */
  rematch?: RoomRematch
}

export interface RoomRematch {
  /** Bots and `freeSeats` are always `confirmed`. Human players may change their vote. */
  votes: Record<SeatId, 'idle' | 'confirmed' | 'left'>
  /** When the voting ends. Missing until the first player has voted. */
  endsAtMs?: number
  /**
   * Seats of players who left or are away; a bot takes them in the rematch. Set once all other players have voted, at
   * the latest `REMATCH_WINDOW_MS` after the first vote.
   */
  freeSeats?: readonly SeatId[]
  /** Room code of the rematch, once the host has created it. */
  roomCode?: string
  /** Set once the rematch has started; it can no longer be joined. */
  hasBegun?: true
}

export interface RoomPlayer {
  playerId: SeatId
  displayName: string
  teamId: TEAM_ID
  /**
   * Whether the player is ready. During a match, this is false only if the host started without waiting for the player.
   * It becomes true when the player acts.
   */
  ready: boolean
  /** True for a bot's own seat; false if a bot only plays for an absent human. */
  isBot: boolean
  /** A bot is playing for a disconnected human. */
  botTookOver: boolean
  /** The player has given up the match or was away for too long. Other players can then leave without a penalty. */
  hasLeft?: true
  connected: boolean
  /**
   * The player has been away from the waiting room for long, or has left its page without being ready. The next player who
   * joins may get this seat, and the match can start without this player.
   */
  isReplaceable?: true
  handSize: number
  /** Account id of a signed-in player, used to show the profile. */
  authUserId?: string
  /** True while the server waits for the backend to confirm the player's account. */
  isUnnamed?: true
  /** When the player disconnected; the countdowns at the seat start then. */
  droppedAtMs?: number
  /** The player's seat in the previous match. Set only in a rematch. */
  previousSeat?: PreviousSeat
}

export interface PreviousSeat {
  roomId: string
  playerId: SeatId
}

export interface RoomAskWindow {
  phase: ASK_WINDOW_PHASE
  deadlineMs: number
  /** The team that does not hold the highest bid. Before the first bid, the team that has to open the bidding. */
  askingTeam: TEAM_ID
}

export interface RoomAskEntry {
  action: 'ASK' | 'CALL_120' | 'COUNTER_BID' | 'PASS_ASK'
  playerId: SeatId
  /** The bidding window in which the action was taken. */
  windowPhase: ASK_WINDOW_PHASE
}

export interface RoomBid {
  playerId: SeatId
  value: number
  teamId: TEAM_ID
}

export interface RoomPlayedCard {
  playerId: SeatId
  /** The played card. Not set while the card is face down and hidden. */
  card?: RoomCard
  /** True if the card was played face down. */
  closed?: boolean
  /** True if the card was played face down and revealed the trump suit. */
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
  /** True if the hand was decided before its eighth trick. */
  endedEarly: boolean
}

/** The part of the state that only one seat may see. A page ignores it if `selfPlayerId` is another seat. */
export interface RoomPrivateSnapshot {
  selfPlayerId: SeatId
  /** The cards in the hand, without the one that is offered or locked as trump. */
  hand: readonly RoomCard[]
  /** The hidden trump card, if this seat owns it. */
  closedTrumpCard?: RoomCard
  /** The trump card that the seat offered with its bid. */
  pendingBidCard?: RoomCard
  /** Face-down cards of other seats that this seat may see. */
  privatePeekCards?: readonly { playerId: SeatId; card: RoomCard }[]
}

/** The names of the five kinds of invalid hands in `invalidHandInfo`. */
export const INVALID_HAND_WIRE_TYPE = {
  D1: 'D1_FIRST_ASKER_BELOW_10_POINTS',
  D2: 'D2_ALL_ONE_SUIT',
  D3: 'D3_NO_OPPONENT_TRUMP',
  D4: 'D4_FOUR_JACKS',
  D5: 'D5_BELOW_10_POINTS',
} as const
