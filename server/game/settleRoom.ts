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

/** After the match people vote on a rematch and talk: so long after the last word. */
const OPEN_AFTER_MATCH_MS = 10 * 60 * 1000
/** One person waits in the lobby and does nothing: the page was forgotten. */
const LONE_LOBBY_MS = 30 * 60 * 1000
/** A timer takes no longer wait than this; it then finds nothing due and waits again. */
const LONGEST_TIMER_MS = 2 ** 31 - 1

/** Does everything that is due, tells the pages what has changed, and wakes up for the next thing. */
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
  // Where people left a lobby on purpose, no seat has run out.
  const isForgotten = room.match ? !isDeserted(room) : peopleOf(room).length > 0 || room.expiredTokens.length > 0
  return isForgotten && room.house.now() < lifeEndOf(room) ? 'roomIdle' : 'roomClosed'
}

function isDone(room: Room): boolean {
  const isForsaken = room.match ? room.overAtMs !== null && isDeserted(room) : peopleOf(room).length === 0
  return !room.isHeldBack && (isForsaken || room.house.now() >= closesAt(room))
}

/**
 * The host of the table before has the mark from the start, but must come for it. After the match somebody who is there
 * needs it: only the host can name the next table.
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
  // Nor do those who want to play on wait for a host who says nothing.
  if (!room.successor && room.house.now() >= voteEndOf(room) && room.votes[room.host] !== 'confirmed') {
    const ready = peopleOf(room).find(({ id, link }) => link && room.votes[id] === 'confirmed')
    room.host = ready?.id ?? room.host
  }
  if (!reunion || room.seats[host] || room.house.now() < reunion.awaitHostUntilMs) return
  passHostMark(room)
}

/**
 * At a full table only the host can begin, also without those who are not ready. One who is there and ready may wait for a
 * friend on purpose. Who is ready after any other host, in turn order?
 */
function nextWhoWouldBegin(room: Room): Seat | undefined {
  const { match, host, seats } = room
  if (match || seatsShown(room).length < SEATS.length) return undefined
  if (seats[host]?.ready && !isAway(room, seats[host])) return undefined
  const place = SEATS.indexOf(host)
  const others = [...SEATS.slice(place + 1), ...SEATS.slice(0, place)]
  return others.flatMap((id) => seats[id] ?? []).find(({ ready, link }) => ready && link)
}

/** Everything that was not due yet at `sinceMs`, when this round began: what fell due meanwhile comes in the next one. */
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
