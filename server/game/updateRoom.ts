import { nextMatchDeadline } from '../../src/engine/match/match'
import { SEATS } from '../../src/engine/rules/seats'
import { disconnectDeadlines, expireDisconnects } from './disconnects'
import { abandonMatch, advanceMatch, endRestartPause, startMatch } from './matchRun'
import { displayedSeats, expectedPlayers, isRematchComplete } from './rematchLobby'
import {
  hasSingleHuman,
  humansOf,
  isAway,
  isDeserted,
  isExpectedBack,
  isIdle,
  isReplaceable,
  isRunning,
  type Room,
  roomExpiryMs,
  SEAT_HOLD_MS,
  type Seat,
  scaled,
  transferHost,
  voteEndOf,
} from './room'
import type { ClosingReason } from './rooms/closedRooms'
import { fillSeats } from './seating'
import { sendSnapshots } from './snapshots'

/**
 * After a match, a room is closed once it has had no activity for this time. Until then, players can vote on a rematch
 * and chat.
 */
const OPEN_AFTER_MATCH_MS = 10 * 60 * 1000
/**
 * A waiting room with a single player is closed after this time without activity, because the player has probably
 * forgotten the page.
 */
const ONE_PLAYER_LOBBY_MS = 30 * 60 * 1000
/** The maximum delay of `setTimeout`. If nothing is due by then, the timer is set again. */
const MAX_TIMER_MS = 2 ** 31 - 1

/** Brings a room up to date, sends the changes to its players, and schedules the next update. */
export function updateRoom(room: Room, close: (reason: ClosingReason) => void): void {
  if (room.isClosed) return
  const now = room.context.now()
  expireDisconnects(room)
  if (isRematchComplete(room)) {
    fillSeats(room)
    startMatch(room)
  }
  if (!humansOf(room).some(isExpectedBack)) endRestartPause(room)
  advanceMatch(room)
  replaceAbsentHost(room)
  if (isRunning(room) && now >= roomExpiryMs(room)) abandonMatch(room)
  if (isDone(room)) room.isClosed = true
  sendSnapshots(room)
  if (room.isClosed) {
    close(closingReason(room))
    return
  }
  clearTimeout(room.timer ?? undefined)
  const next = Math.min(...deadlines(room, now))
  room.timer = setTimeout(room.changed, Math.min(MAX_TIMER_MS, Math.max(1, next - room.context.now())))
}

function closesAt(room: Room): number {
  if (room.overAtMs !== null) {
    const lastActivityMs = Math.min(roomExpiryMs(room), Math.max(room.overAtMs, room.lastActivityAtMs))
    return lastActivityMs + scaled(room.context, OPEN_AFTER_MATCH_MS)
  }
  if (room.match) return Number.POSITIVE_INFINITY
  return hasSingleHuman(room)
    ? Math.min(roomExpiryMs(room), room.lastActivityAtMs + scaled(room.context, ONE_PLAYER_LOBBY_MS))
    : roomExpiryMs(room)
}

function closingReason(room: Room): ClosingReason {
  // An empty waiting room counts as idle only if a seat has expired. Otherwise all players have left on purpose.
  const isForgotten = !hasEverybodyLeft(room) || (!room.match && room.expiredTokens.length > 0)
  return isForgotten && room.context.now() < roomExpiryMs(room) ? 'roomIdle' : 'roomClosed'
}

/**
 * Returns true if no player can return. After a match, disconnected players can still return, because their phones may
 * only be asleep. The room of a rematch stays open for the players who are on their way.
 */
function hasEverybodyLeft(room: Room): boolean {
  const { match, overAtMs } = room
  if (!match) return humansOf(room).length === 0 && expectedPlayers(room).length === 0
  if (match.ending === 'abandoned') return isDeserted(room)
  return overAtMs !== null && humansOf(room).every(({ hasLeft }) => hasLeft)
}

function isDone(room: Room): boolean {
  return !room.isResultPending && (hasEverybodyLeft(room) || room.context.now() >= closesAt(room))
}

/**
 * Replaces a host who is absent. In the waiting room of a rematch, the role is reserved for the previous host for a
 * while. After a match, a connected player has to be host, because only the host can open the next room.
 */
function replaceAbsentHost(room: Room): void {
  const { rematchLobby, host, seats, overAtMs } = room
  const newHost = isIdle(room, SEAT_HOLD_MS) && nextReadyPlayer(room)
  if (newHost) {
    room.host = newHost.id
    room.lastActivityAtMs = room.context.now()
  }
  if (
    overAtMs !== null &&
    seats[host] &&
    isAway(room, seats[host]) &&
    humansOf(room).some(({ connection }) => connection)
  ) {
    transferHost(room)
  }
  // After the vote, a host who has not agreed to the rematch is replaced by a player who has.
  if (!room.nextRoomCode && room.context.now() >= voteEndOf(room) && room.votes[room.host] !== 'confirmed') {
    const confirmedSeat = humansOf(room).find(({ id, connection }) => connection && room.votes[id] === 'confirmed')
    room.host = confirmedSeat?.id ?? room.host
  }
  if (!rematchLobby || room.seats[host] || room.context.now() < rematchLobby.awaitHostUntilMs) return
  transferHost(room)
}

/**
 * Returns the player who replaces the host of a full room if the host is away or not ready: the next player in turn
 * order who is ready and connected.
 */
function nextReadyPlayer(room: Room): Seat | undefined {
  const { match, host, seats } = room
  if (match || displayedSeats(room).filter((seat) => !isReplaceable(room, seat)).length < SEATS.length) return undefined
  if (seats[host]?.ready && !isAway(room, seats[host])) return undefined
  const hostIndex = SEATS.indexOf(host)
  const otherSeats = [...SEATS.slice(hostIndex + 1), ...SEATS.slice(0, hostIndex)]
  return otherSeats.flatMap((id) => seats[id] ?? []).find(({ ready, connection }) => ready && connection)
}

/**
 * Returns all deadlines after `sinceMs`, the start of this update. Deadlines that have passed during the update are
 * included, so that the next update handles them.
 */
function deadlines(room: Room, sinceMs: number): number[] {
  const match = room.match && nextMatchDeadline(room.match)
  const fixed = [
    closesAt(room),
    room.lastActivityAtMs + scaled(room.context, SEAT_HOLD_MS),
    roomExpiryMs(room),
    room.rematchLobby?.awaitHostUntilMs ?? 0,
    room.openedAtMs + scaled(room.context, SEAT_HOLD_MS),
    voteEndOf(room),
    ...disconnectDeadlines(room),
  ]
  return [...fixed.filter((atMs) => atMs > sinceMs), match ?? Number.POSITIVE_INFINITY]
}
