import type { MatchState } from '../../src/engine/match/matchState'
import type { RandomSource } from '../../src/engine/rules/random'
import { nextSeat, SEATS, type SeatId } from '../../src/engine/rules/seats'
import { SEAT_HOLD_SECONDS } from '../../src/engine/wire/absence'
import type { ErrorCode } from '../../src/engine/wire/errorCodes'
import { REMATCH_WINDOW_MS } from '../../src/engine/wire/rematch'
import type { PreviousSeat, RoomRematch } from '../../src/engine/wire/roomSnapshots'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'
import { createRateLimiter, type RateLimiter } from '../rateLimits'
import type { RoomRecord } from './records/roomRecord'
import type { SeatTokens } from './seatTokens'
import type { GameSettings } from './settings'
import { textFrame } from './textFrame'
import type { WarnOnce } from './warnOnce'

/** The settings and services that all rooms share. */
export type ServerContext = {
  settings: GameSettings
  now(): number
  random: RandomSource
  /** Saves the changes of a room. Called before they are sent to any player. */
  saveRoom(room: Room): void
  warnOnce: WarnOnce
}

/** The seat of a human player, and its room. */
export type SeatedPlayer = { room: Room; seat: Seat }

/** A player's connection, as seen by the rooms. Its seat identifies the player. */
export type ClientConnection = {
  readonly ip: string
  readonly openedAtMs: number
  readonly isOpen: boolean
  /**
   * True if the player's page reads too slowly. Until it has caught up, it receives no chat messages, reactions or
   * WebRTC signalling messages, so that other players cannot cause a disconnect.
   */
  readonly isBehind: boolean
  seated: SeatedPlayer | null
  /** The id of the browser tab, which stays the same after a reconnect or a reload. */
  page: string | undefined
  send(frame: ServerFrame): void
  /** Sends a frame made by `textFrame`, which can be shared by several connections. */
  sendFrame(frame: Buffer): void
}

/** The fields of a seat that survive a restart of the server. Their values must be immutable. */
export type SavedSeatFields = {
  id: SeatId
  displayName: string
  /** The account of a signed-in player. */
  userId: string | null
  /** The hash of the guest id that the player's device has sent. */
  guest: string | null
  /** The player's seat in the previous match, if this is its rematch. */
  previousSeat: PreviousSeat | null
  /** True if the player is signed in but the backend has not confirmed the account yet. */
  isUnnamed: boolean
  /** True if a bot has played on this seat since the start of the match. */
  isBot: boolean
  ready: boolean
  /** True if this player wants bots on the free seats. Only the choice of the host has an effect. */
  fillsSeats: boolean
  tokens: SeatTokens
  disconnect: Disconnect | null
  /** True while a bot plays for the player. */
  isTakenOver: boolean
  /** The player has left the match for good and cannot return. */
  hasLeft: boolean
  /**
   * The id and result of the latest command. After a restart no other result is needed, because a player's page sends
   * one command at a time.
   */
  lastReply: readonly [string, ErrorCode | null] | null
  /** The number of the last hand whose cards have arrived at the player's page. */
  seenHand: number
  /** The number of the last hand whose scorecard the player has closed. */
  readHand: number
}

/** A player at the table, either a human or a bot. The fields below are lost when the server restarts. */
export type Seat = SavedSeatFields & {
  /** Resolves once the backend has identified the player. */
  identified: Promise<void>
  /**
   * Sets the player's account once it is known. Exists only for seats that were restored while the account was still
   * being checked.
   */
  claim: ((userId: string | null | Promise<string | null>) => void) | null
  connection: ClientConnection | null
  /** The waiting room that the player has left for this one, and the time of the change. */
  cameFrom: { code: string; atMs: number } | null
  /**
   * The table that the player wanted to join when a friend came to this one, and the hash of the token that the player's
   * page got instead.
   */
  missedTable: { code: string; token: string } | null
  /** The results of the last commands by command id; null for success. */
  commandResults: Map<string, ErrorCode | null>
  talk: RateLimiter
  voiceBytes: RateLimiter
  cards: SeatCards | null
  /** The state that was last sent to this player. */
  lastSent: { cards: SeatCards | null; revision: number; chatId: number }
}

/** The cards that only this seat may see, as JSON, with the objects from which the JSON was created. */
export type SeatCards = { text: string; handSize: number; source: readonly unknown[] }

/** A chat message, as a frame that can be sent to all players. */
type Chat = { readonly chatId: number; readonly frame: Buffer }

/** The absence of a disconnected player. The object is immutable and is replaced when a field changes. */
export type Disconnect = {
  readonly atMs: number
  /** True if a hand was being played, so that the absence may cost coins. */
  readonly duringHand: boolean
  readonly isCounted: boolean
  /**
   * True if all players of the waiting room are disconnected. They may be sending the room code to friends, so their
   * seats are reserved for longer.
   */
  readonly leftNoHumans: boolean
  /**
   * The time at which somebody joined the waiting room after all players had been disconnected. If the host does not
   * return in time, another player then becomes host.
   */
  readonly expectedSinceMs: number | null
  /** True if the player was disconnected because the server was down. */
  readonly isServerOutage: boolean
  /** True if the page has reported that the player does not see it. The player then counts as away at once. */
  readonly isPageHidden: boolean
}

/** The players and seats of the previous match, for a rematch. */
export type RematchLobby = {
  /** If the host has not joined by this time, another player becomes host. */
  awaitHostUntilMs: number
  /** `isComing` is true for players who have agreed to the rematch and have not joined yet. */
  guests: (Pick<Seat, 'userId' | 'guest' | 'displayName'> & { seat: SeatId; isComing: boolean })[]
  /** All humans of the previous match. Missing if an earlier version of the server has saved the room. */
  previousHumans?: (Pick<Seat, 'userId' | 'guest'> & { previousSeat: PreviousSeat })[]
  /** The bots of the previous match, which take the free seats when the match starts. */
  bots: { seat: SeatId; displayName: string }[]
  /** True if the match starts automatically once all expected players have joined. */
  beginsByItself: boolean
}

/** The fields of a room that survive a restart of the server. Their values must be immutable. */
export type SavedRoomFields = {
  code: string
  /** The IP address of the player who opened the room. */
  openedFrom: string
  openedAtMs: number
  /** The time of the last activity of a player. */
  lastActivityAtMs: number
  host: SeatId
  rematchLobby: RematchLobby | null
  /** The votes on a rematch. */
  votes: Readonly<Partial<RoomRematch['votes']>>
  firstVoteAtMs: number | null
  /** The code of the next room, for the rematch. */
  nextRoomCode: string | null
  /** The player who has sent the code of the next room and becomes its host. */
  successorHost: SeatId | null
  /**
   * The time at which the code of the next room was sent. It has fractions of a millisecond, so that no two rooms have
   * the same time.
   */
  nextRoomNamedAtMs: number
  /** True once the rematch has started and nobody can join it any more. */
  hasNextMatchBegun: boolean
  /** The seats that were free when the code of the next room was sent. They are not reserved in that room. */
  leftBehind: readonly SeatId[]
  /** After a restart, the match is paused until this time to wait for its players. */
  waitsUntilMs: number | null
  /** The time at which the match was decided or abandoned. */
  overAtMs: number | null
  isClosed: boolean
  chatCount: number
  reactionCount: number
  lastReactionAtMs: number
  voiceDisabled: { byPlayerId: SeatId; sentAt: string } | null
  /** The reconnect tokens of seats that were freed after a long absence. */
  expiredTokens: readonly string[]
}

/**
 * A table with its players. Of the fields below, only the match, the seats, the revision in `published` and the pending
 * calls to the backend in `record` survive a restart of the server.
 */
export type Room = SavedRoomFields & {
  context: ServerContext
  seats: Partial<Record<SeatId, Seat>>
  /** Null while the players are in the waiting room. */
  match: Readonly<MatchState> | null
  record: RoomRecord
  /** True while the result of the match is being stored. During this time, the players receive no new snapshot. */
  isResultPending: boolean
  /** The state that was last sent to all players: the match, and the data of the room and its players as JSON. */
  published: { match: Room['match']; roomJson: string; revision: number }
  /** The last chat messages, for players who reconnect. */
  chats: readonly Chat[]
  /**
   * The rate limiters of players who left the waiting room. New players get them, so that leaving and joining again
   * does not reset a limit.
   */
  reusableLimiters: Pick<Seat, 'talk' | 'voiceBytes'>[]
  timer: NodeJS.Timeout | null
  /** Schedules an update of the room, which sends the changes to the players. Call it after every change. */
  changed(): void
}

export const AWAIT_HOST_MS = 60_000
export const MAX_ROOM_AGE_MS = 12 * 60 * 60 * 1000

/** The initial value for a new connection, to which nothing has been sent yet. */
export const NOTHING_SENT: Seat['lastSent'] = { cards: null, revision: 0, chatId: 0 }

export function newSeat(context: ServerContext, player: Pick<Seat, 'id' | 'displayName' | 'userId' | 'isBot'>): Seat {
  return {
    ...player,
    guest: null,
    previousSeat: null,
    identified: Promise.resolve(),
    isUnnamed: false,
    claim: null,
    ready: player.isBot,
    fillsSeats: false,
    tokens: [],
    connection: null,
    cameFrom: null,
    missedTable: null,
    disconnect: null,
    isTakenOver: false,
    hasLeft: false,
    commandResults: new Map(),
    lastReply: null,
    seenHand: 0,
    readHand: 0,
    talk: createRateLimiter(context.settings.rates.talk),
    voiceBytes: createRateLimiter(context.settings.rates.voiceBytes),
    cards: null,
    lastSent: { ...NOTHING_SENT },
  }
}

/** Converts a duration to the room's clock, which runs faster in tests. */
export function scaled(context: ServerContext, ms: number): number {
  return ms * context.settings.clockScale
}

export function seatsOf({ seats }: Room): Seat[] {
  return SEATS.map((id) => seats[id]).filter((seat) => seat !== undefined)
}

export function humansOf(room: Room): Seat[] {
  return seatsOf(room).filter((seat) => !seat.isBot)
}

/** True if the player was connected when the server went down and is expected back. */
export function isExpectedBack({ disconnect, isTakenOver }: Seat): boolean {
  return disconnect?.isServerOutage === true && !isTakenOver
}

/**
 * A player counts as away after being disconnected for this time. Shorter gaps occur when a player opens another page
 * of the game.
 */
export const AWAY_MS = 3000

/** The time for which the others wait for a disconnected player. */
export const SEAT_HOLD_MS = SEAT_HOLD_SECONDS * 1000
/**
 * The time after which a disconnected player loses the seat in a waiting room, even if nobody else needs it. Phones lock
 * themselves while their players wait for the last friend.
 */
export const WAITING_ROOM_SEAT_MS = 15 * 60_000

export function isSeatHoldOver({ context }: Room, { disconnect }: Seat): boolean {
  return disconnect !== null && context.now() >= disconnect.atMs + scaled(context, SEAT_HOLD_MS)
}

export function isAway({ context }: Room, { disconnect, hasLeft }: Seat): boolean {
  if (hasLeft || !disconnect) return hasLeft
  return disconnect.isPageHidden || context.now() >= disconnect.atMs + scaled(context, AWAY_MS)
}

/**
 * True if the next player who joins the waiting room may take this seat, and the match can start without its player. The
 * player has been away for long, or was not ready, and the page is closed or hidden. It may be the page in a messenger,
 * from which the player has moved to another browser and joined a second time.
 */
export function isReplaceable(room: Room, seat: Seat): boolean {
  const { disconnect, ready, id } = seat
  if (room.match || !disconnect) return false
  const isUnready = !ready && id !== room.host && !disconnect.isServerOutage
  return (isUnready && isAway(room, seat)) || (!disconnect.leftNoHumans && isSeatHoldOver(room, seat))
}

/** True if all players have been disconnected for longer than their seats are reserved. */
export function isDeserted(room: Room): boolean {
  return humansOf(room).every((seat) => isSeatHoldOver(room, seat))
}

/** True if only one human player is left. */
export function hasSingleHuman(room: Room): boolean {
  return humansOf(room).filter((seat) => !seat.hasLeft).length === 1
}

export function isIdle({ context, lastActivityAtMs }: Room, ms: number): boolean {
  return context.now() >= lastActivityAtMs + scaled(context, ms)
}

export function isRunning(room: Room): boolean {
  return room.match !== null && room.overAtMs === null
}

export function roomExpiryMs(room: Room): number {
  return room.openedAtMs + scaled(room.context, MAX_ROOM_AGE_MS)
}

/** Makes the next human player in turn order the host, preferably one who is connected. */
export function transferHost(room: Room): void {
  const candidates = [nextSeat(room.host)]
  while (candidates.length < 3) candidates.push(nextSeat(candidates[candidates.length - 1]))
  const humans = candidates.flatMap((id) => room.seats[id] ?? []).filter((seat) => !seat.isBot && !seat.hasLeft)
  room.host = (humans.find((seat) => seat.connection) ?? humans[0])?.id ?? room.host
}

export function saveVote(room: Room, seat: SeatId, vote: RoomRematch['votes'][SeatId]): void {
  room.votes = { ...room.votes, [seat]: vote }
  room.firstVoteAtMs ??= room.context.now()
}

/**
 * Returns the time at which the vote on a rematch ends. The vote starts when the first player votes. After its end,
 * nobody waits for disconnected players.
 */
export function voteEndOf({ context, firstVoteAtMs }: Room): number {
  return firstVoteAtMs === null ? Number.POSITIVE_INFINITY : firstVoteAtMs + scaled(context, REMATCH_WINDOW_MS)
}

/**
 * Returns the seats that are free in the rematch: those of players who have left or were replaced by a bot, and have
 * not agreed to the rematch. The list is empty until the vote has ended or everybody else has voted. Disconnected
 * players keep their seats, because their phones may only be asleep.
 */
export function freeSeatsOf(room: Room): SeatId[] {
  const isUndecided = (seat: Seat) => !seat.hasLeft && !seat.isTakenOver && !room.votes[seat.id]
  if (room.context.now() < voteEndOf(room) && humansOf(room).some(isUndecided)) return []
  const isGone = (seat: Seat) => room.votes[seat.id] === 'left' || seat.hasLeft || seat.isTakenOver
  return humansOf(room)
    .filter((seat) => room.votes[seat.id] !== 'confirmed' && isGone(seat))
    .map(({ id }) => id)
}

export function broadcast(room: Room, frame: ServerFrame): void {
  const bytes = textFrame(JSON.stringify(frame))
  for (const { connection } of humansOf(room)) if (connection && !connection.isBehind) connection.sendFrame(bytes)
}
