import { nextMatchDeadline } from '../../src/engine/match/match'
import { SEATS } from '../../src/engine/rules/seats'
import { dropDeadlines, seeToDrops } from './drops'
import type { ClosingReason } from './hall/closedRooms'
import { abandonMatch, endWait, runMatch, startMatch } from './matchRun'
import { isReunited, seatsShown } from './reunion'
import {
  HELD_MS,
  isAwaited,
  isAway,
  isDeserted,
  isForOne,
  isIdle,
  isRunning,
  lifeEndOf,
  passHostMark,
  peopleOf,
  type Room,
  type Seat,
  scaled,
  voteEndOf,
} from './room'
import { fillSeats } from './seating'
import { publish } from './snapshots'

/**
 * The time for which a room stays open after the match or the last activity, for the vote on a rematch and for the
 * chat.
 */
const OPEN_AFTER_MATCH_MS = 10 * 60 * 1000
/**
 * A waiting room with a single player is closed after this time without activity, because the player has probably
 * forgotten the page.
 */
const LONE_LOBBY_MS = 30 * 60 * 1000
/** The maximum delay of `setTimeout`. If nothing is due by then, the timer is set again. */
const LONGEST_TIMER_MS = 2 ** 31 - 1

/** Brings a room up to date, sends the changes to its pages, and schedules the next update. */
export function settleRoom(room: Room, close: (reason: ClosingReason) => void): void {
  if (room.isClosed) return
  const now = room.house.now()
  seeToDrops(room)
  if (isReunited(room)) {
    fillSeats(room)
    startMatch(room)
  }
  if (!peopleOf(room).some(isAwaited)) endWait(room)
  runMatch(room)
  seeToHost(room)
  if (isRunning(room) && now >= lifeEndOf(room)) abandonMatch(room)
  if (isDone(room)) room.isClosed = true
  publish(room)
  if (room.isClosed) {
    close(closingReason(room))
    return
  }
  clearTimeout(room.timer ?? undefined)
  const next = Math.min(...deadlines(room, now))
  room.timer = setTimeout(room.changed, Math.min(LONGEST_TIMER_MS, Math.max(1, next - room.house.now())))
}

function closesAt(room: Room): number {
  if (room.overAtMs !== null) {
    const lastWordMs = Math.min(lifeEndOf(room), Math.max(room.overAtMs, room.touchedAtMs))
    return lastWordMs + scaled(room.house, OPEN_AFTER_MATCH_MS)
  }
  if (room.match) return Number.POSITIVE_INFINITY
  return isForOne(room)
    ? Math.min(lifeEndOf(room), room.touchedAtMs + scaled(room.house, LONE_LOBBY_MS))
    : lifeEndOf(room)
}

function closingReason(room: Room): ClosingReason {
  // An empty waiting room counts as idle only if a seat has expired. Otherwise all players have left on purpose.
  const isForgotten = !isForsaken(room) || (!room.match && room.expiredTokens.length > 0)
  return isForgotten && room.house.now() < lifeEndOf(room) ? 'roomIdle' : 'roomClosed'
}

/**
 * Returns true if no player can return. After a match, disconnected players can still return, because their phones may
 * only be asleep.
 */
function isForsaken(room: Room): boolean {
  const { match, overAtMs } = room
  if (!match) return peopleOf(room).length === 0
  if (match.ending === 'abandoned') return isDeserted(room)
  return overAtMs !== null && peopleOf(room).every(({ hasLeft }) => hasLeft)
}

function isDone(room: Room): boolean {
  return !room.isHeldBack && (isForsaken(room) || room.house.now() >= closesAt(room))
}

/**
 * Replaces a host who is absent. In a rematch, the host of the previous match keeps the role for a while before
 * joining. After a match, a connected player has to be host, because only the host can open the next room.
 */
function seeToHost(room: Room): void {
  const { reunion, host, seats, overAtMs } = room
  const standIn = isIdle(room, HELD_MS) && nextWhoWouldBegin(room)
  if (standIn) {
    room.host = standIn.id
    room.touchedAtMs = room.house.now()
  }
  if (overAtMs !== null && seats[host] && isAway(room, seats[host]) && peopleOf(room).some(({ link }) => link)) {
    passHostMark(room)
  }
  // After the vote, a host who has not agreed to the rematch is replaced by a player who has.
  if (!room.successor && room.house.now() >= voteEndOf(room) && room.votes[room.host] !== 'confirmed') {
    const ready = peopleOf(room).find(({ id, link }) => link && room.votes[id] === 'confirmed')
    room.host = ready?.id ?? room.host
  }
  if (!reunion || room.seats[host] || room.house.now() < reunion.awaitHostUntilMs) return
  passHostMark(room)
}

/**
 * Returns the player who becomes host if the current one does not start a full room. A host who is connected and ready
 * may be waiting on purpose. The next host is the first player after the current one, in turn order, who is ready and
 * connected.
 */
function nextWhoWouldBegin(room: Room): Seat | undefined {
  const { match, host, seats } = room
  if (match || seatsShown(room).length < SEATS.length) return undefined
  if (seats[host]?.ready && !isAway(room, seats[host])) return undefined
  const place = SEATS.indexOf(host)
  const others = [...SEATS.slice(place + 1), ...SEATS.slice(0, place)]
  return others.flatMap((id) => seats[id] ?? []).find(({ ready, link }) => ready && link)
}

/**
 * Returns all deadlines after `sinceMs`, the start of this update. Deadlines that have passed during the update are
 * included, so that the next update handles them.
 */
function deadlines(room: Room, sinceMs: number): number[] {
  const match = room.match && nextMatchDeadline(room.match)
  const fixed = [
    closesAt(room),
    room.touchedAtMs + scaled(room.house, HELD_MS),
    lifeEndOf(room),
    room.reunion?.awaitHostUntilMs ?? 0,
    room.openedAtMs + scaled(room.house, HELD_MS),
    voteEndOf(room),
    ...dropDeadlines(room),
  ]
  return [...fixed.filter((atMs) => atMs > sinceMs), match ?? Number.POSITIVE_INFINITY]
}
