import { SECONDS_TO_RETURN } from '../../src/engine/wire/absence'
import { abandonMatch, isHandRunning, tellMatch } from './matchRun'
import {
  AWAY_MS,
  type Drop,
  HELD_ALONE_MS,
  HELD_MS,
  isDeserted,
  isHeldNoLonger,
  isRunning,
  type Link,
  passHostMark,
  peopleOf,
  type Room,
  type Seat,
  scaled,
} from './room'

const TAKEOVER_MS = 20_000
const LEAVING_MS = SECONDS_TO_RETURN * 1000
/** Only the newest expired tokens are kept; older ones are reported as unknown. */
const MOST_EXPIRED_TOKENS = 100

/** Handles a closed connection. Ignored if the seat already has a newer one. */
export function dropLink(link: Link): void {
  const { held } = link
  link.held = null
  if (!held || held.seat.link !== link) return
  held.seat.link = null
  held.seat.drop = newDrop(held.room)
  held.room.changed()
}

export function newDrop(room: Room): Drop {
  return {
    atMs: room.house.now(),
    duringHand: isHandRunning(room),
    isCounted: false,
    leftNobody: false,
    awaitedSinceMs: null,
    isServers: false,
  }
}

export function takeOver(room: Room, seat: Seat): void {
  seat.isTakenOver = true
  tellMatch(room, { kind: 'seatHeldBy', seat: seat.id, holder: 'computer' })
}

/**
 * Treats an absence as leaving, which costs coins. Leaving is free if nobody else is connected, because the network has
 * failed and nobody was left alone. It is also free for players who may not know about the match: those who have not
 * seen a hand yet, and those who were never ready and have not played.
 */
export function countAsLeaving(room: Room, seat: Seat): void {
  if (seat.drop) seat.drop = { ...seat.drop, isCounted: true }
  const knowsOfMatch = seat.ready && seat.seenHand > 0
  const isSomebodyThere = peopleOf(room).some(({ link }) => link)
  if (seat.userId && knowsOfMatch && seat.drop?.duringHand && isSomebodyThere) room.record.seatAbandoned(seat.userId)
}

/** Removes a player from the waiting room. */
export function freeSeat(room: Room, seat: Seat): void {
  if (seat.link) seat.link.held = null
  delete room.seats[seat.id]
  room.spareAllowances.push({ talk: seat.talk, voiceBytes: seat.voiceBytes })
  room.touchedAtMs = room.house.now()
  if (room.host === seat.id) passHostMark(room)
}

function noteCompany(room: Room, people: Seat[]): void {
  const isSomebodyThere = people.some(({ link }) => link)
  for (const seat of people) {
    const { id, drop } = seat
    if (!drop) continue
    if (!isSomebodyThere) {
      if (!drop.leftNobody || drop.awaitedSinceMs !== null) {
        seat.drop = { ...drop, leftNobody: true, awaitedSinceMs: null }
      }
    } else if (drop.leftNobody) {
      const awaitedSinceMs = drop.awaitedSinceMs ?? room.house.now()
      if (drop.awaitedSinceMs === null) seat.drop = { ...drop, awaitedSinceMs }
      if (room.host === id && room.house.now() >= awaitedSinceMs + scaled(room.house, HELD_MS)) passHostMark(room)
    }
  }
}

export function seeToDrops(room: Room): void {
  const people = peopleOf(room)
  if (people.every((seat) => !seat.drop)) return
  const now = room.house.now()
  if (!room.match) noteCompany(room, people)
  const hasPassed = (seat: Seat, ms: number) => seat.drop !== null && now >= seat.drop.atMs + scaled(room.house, ms)
  for (const seat of people) {
    if (!room.match) {
      if (!isHeldNoLonger(room, seat)) continue
      room.expiredTokens = [...room.expiredTokens, ...seat.tokens].slice(-MOST_EXPIRED_TOKENS)
      freeSeat(room, seat)
    } else if (isRunning(room)) {
      if (hasPassed(seat, TAKEOVER_MS) && !seat.isTakenOver) takeOver(room, seat)
      if (hasPassed(seat, LEAVING_MS) && !seat.drop?.isCounted) countAsLeaving(room, seat)
    }
  }
  if (isRunning(room) && isDeserted(room)) abandonMatch(room)
}

/** Returns the times at which the seats of disconnected players change, for example when a bot takes over. */
export function dropDeadlines(room: Room): number[] {
  const after = (atMs: number, waits: number[]) => waits.map((ms) => atMs + scaled(room.house, ms))
  return peopleOf(room).flatMap(({ drop }) => {
    if (!drop) return []
    const awaited = drop.awaitedSinceMs === null ? [] : after(drop.awaitedSinceMs, [HELD_MS])
    return [...after(drop.atMs, [AWAY_MS, TAKEOVER_MS, LEAVING_MS, HELD_MS, HELD_ALONE_MS]), ...awaited]
  })
}
