import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { crc32 } from 'node:zlib'
import type { SeatHands } from '../../src/engine/match/matchState'
import { postponeMatch } from '../../src/engine/match/postponeMatch'
import { buildDeck } from '../../src/engine/rules/cards'
import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { isAwaited, isRunning, matchClockScale, newSeat, peopleOf, type Room, type Seat, scaled } from './room'
import { awaitClaim } from './seating'

/**
 * The version of the saved format. Records of other versions are ignored. The version is derived from the list of all
 * saved fields, which a test keeps up to date. If the meaning of a field changes, give it a new name.
 */
const VERSION = crc32(readFileSync(join(import.meta.dirname, 'keptRoom.fields.txt')))
/** The time for which a match waits for its players after a restart. Their pages reconnect every few seconds. */
const RETURN_MS = 10_000

/** The saved fields of a room. Their values are immutable, so changes are detected by comparing references. */
function roomPart(room: Room) {
  return {
    code: room.code,
    openedFrom: room.openedFrom,
    openedAtMs: room.openedAtMs,
    touchedAtMs: room.touchedAtMs,
    host: room.host,
    reunion: room.reunion,
    votes: room.votes,
    firstVoteAtMs: room.firstVoteAtMs,
    successor: room.successor,
    successorHost: room.successorHost,
    successorNamedAtMs: room.successorNamedAtMs,
    hasSuccessorBegun: room.hasSuccessorBegun,
    leftBehind: room.leftBehind,
    waitsUntilMs: room.waitsUntilMs,
    overAtMs: room.overAtMs,
    isClosed: room.isClosed,
    chatCount: room.chatCount,
    reactionCount: room.reactionCount,
    lastReactionAtMs: room.lastReactionAtMs,
    voiceDisabled: room.voiceDisabled,
    expiredTokens: room.expiredTokens,
  }
}

const othersPart = ({ published, record }: Room) => ({ revision: published.revision, owed: record.owed() })

function seatPart(seat: Seat) {
  return {
    id: seat.id,
    displayName: seat.displayName,
    userId: seat.userId,
    guest: seat.guest,
    isUnnamed: seat.isUnnamed,
    isComputer: seat.isComputer,
    ready: seat.ready,
    fillsSeats: seat.fillsSeats,
    tokens: seat.tokens,
    drop: seat.drop,
    isTakenOver: seat.isTakenOver,
    hasLeft: seat.hasLeft,
    lastAnswer: seat.lastAnswer,
    seenHand: seat.seenHand,
    readHand: seat.readHand,
  }
}

/** A room in its saved form. */
export type KeptRoom = {
  room: ReturnType<typeof roomPart>
  others: ReturnType<typeof othersPart>
  match: Room['match']
  seats: Partial<Record<SeatId, ReturnType<typeof seatPart>>>
}

export function keptRoom(room: Room): KeptRoom {
  const seats: KeptRoom['seats'] = {}
  for (const id of SEATS) if (room.seats[id]) seats[id] = seatPart(room.seats[id])
  return { room: roomPart(room), others: othersPart(room), match: room.match && { ...room.match }, seats }
}

type News = Record<string, unknown>

/** Returns the new items if the list has only grown. Most lists do, and only the new items are saved. */
function grownBy(before: unknown, live: unknown): { added: unknown[] } | null {
  if (!Array.isArray(before) || !Array.isArray(live) || live.length <= before.length) return null
  return before.every((item, at) => item === live[at]) ? { added: live.slice(before.length) } : null
}

/** Copies all changed fields to `known`. Returns the changes, or undefined if there are none. */
function update<Part extends object>(known: Part, live: Part): News | undefined {
  let news: News | undefined
  for (const field in known) {
    if (live[field] === known[field]) continue
    news ??= {}
    news[field] = grownBy(known[field], live[field]) ?? live[field]
    known[field] = live[field]
  }
  return news
}

function changedHands(before: SeatHands, live: SeatHands): Partial<Record<SeatId, string[]>> {
  const changed: Partial<Record<SeatId, string[]>> = {}
  for (const id of SEATS) if (before[id] !== live[id]) changed[id] = live[id].map((card) => card.id)
  return changed
}

/** Returns the changes since the room was last saved, as JSON; null if there are none. */
export function changeLine(kept: KeptRoom, live: Room, atMs: number): string | null {
  const room = update(kept.room, live)
  const others = update(kept.others, othersPart(live))
  let match: News | undefined
  if (kept.match && live.match) {
    const { hands } = kept.match
    match = update(kept.match, live.match)
    // Only the changed hands are saved. A played card changes one hand, and the hands are the largest part of the
    // record.
    if (match?.hands) match.hands = changedHands(hands, live.match.hands)
  } else if (live.match) {
    match = kept.match = { ...live.match }
  }
  let seats: News | undefined
  for (const id of SEATS) {
    const [known, seat] = [kept.seats[id], live.seats[id]]
    if (!known && !seat) continue
    if (known && seat) {
      const news = update(known, seat)
      if (news) seats = { ...seats, [id]: news }
    } else {
      kept.seats[id] = seat && seatPart(seat)
      seats = { ...seats, [id]: kept.seats[id] ?? null }
    }
  }
  return room || others || match || seats ? JSON.stringify({ atMs, room, others, match, seats }) : null
}

export function wholeLine(kept: KeptRoom, atMs: number): string {
  return JSON.stringify({ version: VERSION, atMs, ...kept })
}

const CARDS = new Map(buildDeck().map((card) => [card.id, card]))

/** Returns the saved room, and the time at which it was last saved. Throws if the record has another version. */
export function readKept(lines: readonly string[]): { kept: KeptRoom; atMs: number } {
  const { version, atMs: firstAtMs, ...kept } = JSON.parse(lines[0])
  if (version !== VERSION) throw new Error(`it is of version ${version}`)
  let lastAtMs = firstAtMs
  for (const line of lines.slice(1)) {
    const { atMs, room, others, match, seats = {} } = JSON.parse(line)
    lastAtMs = atMs
    kept.room = withNews(kept.room, room)
    kept.others = withNews(kept.others, others)
    if (match?.hands && kept.match) {
      for (const id in match.hands) match.hands[id] = match.hands[id].map((card: string) => CARDS.get(card))
      match.hands = { ...kept.match.hands, ...match.hands }
    }
    kept.match = match ? withNews(kept.match, match) : kept.match
    for (const id in seats) {
      if (seats[id]) kept.seats[id] = withNews(kept.seats[id], seats[id])
      else delete kept.seats[id]
    }
  }
  return { kept, atMs: lastAtMs }
}

function withNews(known: News | null | undefined, news: News = {}): News {
  const updated = { ...known }
  for (const [field, value] of Object.entries(news)) {
    const before = known?.[field]
    const isGrown = typeof value === 'object' && value !== null && 'added' in value && Array.isArray(value.added)
    updated[field] = isGrown && Array.isArray(before) ? [...before, ...Object(value).added] : value
  }
  return updated
}

/**
 * Restores a saved room. All deadlines are moved by the time for which the server was down. The match waits a few
 * seconds for its players, and nobody pays for the absence.
 */
export function restoreRoom(room: Room, { kept, atMs }: ReturnType<typeof readKept>): void {
  const { house } = room
  const now = house.now()
  const later = (time: number) => time + now - atMs
  const fields = kept.room
  Object.assign(room, fields, {
    openedAtMs: later(fields.openedAtMs),
    touchedAtMs: later(fields.touchedAtMs),
    reunion: fields.reunion && { ...fields.reunion, awaitHostUntilMs: later(fields.reunion.awaitHostUntilMs) },
    firstVoteAtMs: fields.firstVoteAtMs && later(fields.firstVoteAtMs),
    overAtMs: fields.overAtMs && later(fields.overAtMs),
    published: { match: null, about: '', revision: kept.others.revision },
    waitsUntilMs: null,
    match: kept.match && { ...kept.match, settings: { ...kept.match.settings, clockScale: matchClockScale(house) } },
  })
  const serversDrop = {
    atMs: now,
    duringHand: false,
    isCounted: false,
    leftNobody: false,
    awaitedSinceMs: null,
    isServers: true,
  }
  for (const id of SEATS) {
    const seat = kept.seats[id]
    if (!seat) continue
    const drop = seat.drop && {
      ...seat.drop,
      atMs: later(seat.drop.atMs),
      awaitedSinceMs: seat.drop.awaitedSinceMs && later(seat.drop.awaitedSinceMs),
    }
    room.seats[id] = {
      ...newSeat(house, seat),
      ...seat,
      answers: new Map(seat.lastAnswer ? [seat.lastAnswer] : []),
      drop: drop ?? (seat.isComputer ? null : serversDrop),
    }
    if (seat.isUnnamed) awaitClaim(room, room.seats[id])
  }
  if (!room.match) return
  if (!isRunning(room)) {
    // The match is over, but its last scorecard may still be open and has a deadline.
    room.match = postponeMatch(room.match, now - atMs)
    return
  }
  const waitMs = peopleOf(room).some(isAwaited) ? scaled(house, RETURN_MS) : 0
  room.waitsUntilMs = now + waitMs
  // If the server went down during the pause after an earlier restart, the deadlines already include the rest of that
  // pause.
  room.match = postponeMatch(room.match, room.waitsUntilMs - Math.max(atMs, fields.waitsUntilMs ?? 0))
}
