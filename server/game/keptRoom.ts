import { postponeMatch } from '../../src/engine/match/postponeMatch'
import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { isAwaited, isRunning, newSeat, peopleOf, type Room, type Seat, scaled } from './room'

/** To be raised with every change to what is kept: the record of another version is not read. */
const VERSION = 1
/** How long a match waits after a restart for those who sat at it. Their pages try every few seconds. */
const RETURN_MS = 10_000

/** What outlives the process. Everything in it is replaced when it changes, never changed inside. */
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
    successorNamedAtMs: room.successorNamedAtMs,
    leftBehind: room.leftBehind,
    waitsUntilMs: room.waitsUntilMs,
    overAtMs: room.overAtMs,
    isClosed: room.isClosed,
    chatCount: room.chatCount,
    reactionCount: room.reactionCount,
    lastReactionAtMs: room.lastReactionAtMs,
    voiceDisabled: room.voiceDisabled,
    expiredTokens: room.expiredTokens,
    revision: room.published.revision,
    owed: room.record.owed(),
  }
}

function seatPart(seat: Seat) {
  return {
    id: seat.id,
    displayName: seat.displayName,
    userId: seat.userId,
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

type RoomPart = ReturnType<typeof roomPart>
type SeatPart = ReturnType<typeof seatPart>

export type KeptRoom = { room: RoomPart; match: Room['match']; seats: Partial<Record<SeatId, SeatPart>> }

/** One line of the record. */
type Change = {
  version?: number
  atMs: number
  room?: Partial<RoomPart>
  match?: Partial<Room['match']>
  seats?: Partial<Record<SeatId, Partial<SeatPart> | null>>
}

export function keptParts(room: Room): KeptRoom {
  const seats: KeptRoom['seats'] = {}
  for (const id of SEATS) if (room.seats[id]) seats[id] = seatPart(room.seats[id])
  return { room: roomPart(room), match: room.match, seats }
}

function changesOf<Part extends object>(before: Part | null | undefined, after: Part): Partial<Part> | undefined {
  if (!before) return after
  if (before === after) return undefined
  let changes: Partial<Part> | undefined
  for (const field in after) {
    if (after[field] === before[field]) continue
    changes ??= {}
    changes[field] = after[field]
  }
  return changes
}

/** As JSON; null when nothing has changed. */
export function changeLine(before: KeptRoom, after: KeptRoom, atMs: number): string | null {
  const room = changesOf(before.room, after.room)
  const match = after.match ? changesOf(before.match, after.match) : undefined
  let seats: Change['seats']
  for (const id of SEATS) {
    const seat = after.seats[id]
    const change = seat ? changesOf(before.seats[id], seat) : before.seats[id] && null
    if (change !== undefined) seats = { ...seats, [id]: change }
  }
  if (!room && !match && !seats) return null
  const change: Change = { atMs, room, match, seats }
  return JSON.stringify(change)
}

export function wholeLine(kept: KeptRoom, atMs: number): string {
  return JSON.stringify({ version: VERSION, atMs, ...kept })
}

/** The table as the last line left it, and when that was. Throws when another version wrote it. */
export function readKept(lines: readonly string[]): { kept: KeptRoom; atMs: number } {
  const { version, atMs: firstAtMs, ...kept } = JSON.parse(lines[0])
  if (version !== VERSION) throw new Error(`it is of version ${version}`)
  let lastAtMs = firstAtMs
  for (const line of lines.slice(1)) {
    const { atMs, room, match, seats = {} } = JSON.parse(line)
    lastAtMs = atMs
    Object.assign(kept.room, room)
    if (match) kept.match = { ...kept.match, ...match }
    for (const id in seats) {
      if (seats[id]) kept.seats[id] = { ...kept.seats[id], ...seats[id] }
      else delete kept.seats[id]
    }
  }
  return { kept, atMs: lastAtMs }
}

/**
 * Sets the room as it was. The time in which there was no server counts for nobody: whoever sat there then costs the
 * table a moment of waiting, and no coins.
 */
export function restoreRoom(room: Room, { kept, atMs }: ReturnType<typeof readKept>): void {
  const { house } = room
  const now = house.now()
  const later = (time: number) => time + now - atMs
  const { owed: _, revision, ...fields } = kept.room
  Object.assign(room, fields, {
    openedAtMs: later(fields.openedAtMs),
    touchedAtMs: later(fields.touchedAtMs),
    reunion: fields.reunion && { ...fields.reunion, awaitHostUntilMs: later(fields.reunion.awaitHostUntilMs) },
    firstVoteAtMs: fields.firstVoteAtMs && later(fields.firstVoteAtMs),
    overAtMs: fields.overAtMs && later(fields.overAtMs),
    published: { match: null, about: '', revision },
    waitsUntilMs: null,
    match: kept.match,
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
  }
  if (!kept.match || !isRunning(room)) return
  const waitMs = peopleOf(room).some(isAwaited) ? scaled(house, RETURN_MS) : 0
  room.waitsUntilMs = now + waitMs
  // What was left of an earlier wait is in its times already.
  room.match = postponeMatch(kept.match, room.waitsUntilMs - Math.max(atMs, fields.waitsUntilMs ?? 0))
}
