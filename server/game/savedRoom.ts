import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { crc32 } from 'node:zlib'
import { createMatch } from '../../src/engine/match/match'
import { ONLINE_MATCH_SETTINGS } from '../../src/engine/match/matchSettings'
import type { MatchState, SeatHands } from '../../src/engine/match/matchState'
import { postponeMatch } from '../../src/engine/match/postponeMatch'
import { buildDeck } from '../../src/engine/rules/cards'
import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { newDisconnect } from './disconnects'
import { matchSettings } from './matchRun'
import {
  humansOf,
  isExpectedBack,
  isRunning,
  newSeat,
  type Room,
  type SavedRoomFields,
  type SavedSeatFields,
  type Seat,
  scaled,
} from './room'
import { expectAccountClaim } from './seating'

/**
 * The version of saved matches. It is derived from the list of their fields, which a test keeps up to date. A running
 * match of another version cannot continue. Rooms need no version: their new fields get the values of a new room. If the
 * meaning of a field changes, rename the field.
 */
const MATCH_VERSION = crc32(readFileSync(join(import.meta.dirname, 'savedMatch.fields.txt')))
/** The time for which a match waits for its players after a restart. Their pages reconnect every few seconds. */
const RECONNECT_WAIT_MS = 10_000

function savedRoomFields(room: Room): SavedRoomFields {
  return {
    code: room.code,
    openedFrom: room.openedFrom,
    openedAtMs: room.openedAtMs,
    lastActivityAtMs: room.lastActivityAtMs,
    host: room.host,
    rematchLobby: room.rematchLobby,
    votes: room.votes,
    firstVoteAtMs: room.firstVoteAtMs,
    nextRoomCode: room.nextRoomCode,
    successorHost: room.successorHost,
    nextRoomNamedAtMs: room.nextRoomNamedAtMs,
    hasNextMatchBegun: room.hasNextMatchBegun,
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

const savedOtherFields = ({ published, record }: Room) => ({
  revision: published.revision,
  pendingCalls: record.pendingCalls(),
})

function savedSeatFields(seat: Seat): SavedSeatFields {
  return {
    id: seat.id,
    displayName: seat.displayName,
    userId: seat.userId,
    guest: seat.guest,
    previousSeat: seat.previousSeat,
    isUnnamed: seat.isUnnamed,
    isBot: seat.isBot,
    ready: seat.ready,
    fillsSeats: seat.fillsSeats,
    tokens: seat.tokens,
    disconnect: seat.disconnect,
    isTakenOver: seat.isTakenOver,
    hasLeft: seat.hasLeft,
    lastReply: seat.lastReply,
    seenHand: seat.seenHand,
    readHand: seat.readHand,
  }
}

/** A room in its saved form. */
export type SavedRoom = {
  room: SavedRoomFields
  others: ReturnType<typeof savedOtherFields>
  match: Room['match']
  seats: Partial<Record<SeatId, SavedSeatFields>>
}

export function toSavedRoom(room: Room): SavedRoom {
  const seats: SavedRoom['seats'] = {}
  for (const id of SEATS) if (room.seats[id]) seats[id] = savedSeatFields(room.seats[id])
  return { room: savedRoomFields(room), others: savedOtherFields(room), match: room.match && { ...room.match }, seats }
}

type SavedChanges = Record<string, unknown>

/**
 * Returns the new items if the only change to a list is that items were appended, otherwise null. Only the new items
 * are then saved.
 */
function appendedItems(before: unknown, live: unknown): { added: unknown[] } | null {
  if (!Array.isArray(before) || !Array.isArray(live) || live.length <= before.length) return null
  return before.every((item, index) => item === live[index]) ? { added: live.slice(before.length) } : null
}

/**
 * Copies all changed fields to `saved`. Returns the changes, or undefined if there are none. Saved values are immutable,
 * so changes are detected by comparing references.
 */
function copyChanges<Part extends object>(saved: Part, live: Part): SavedChanges | undefined {
  let changes: SavedChanges | undefined
  for (const field in saved) {
    if (live[field] === saved[field]) continue
    changes ??= {}
    changes[field] = appendedItems(saved[field], live[field]) ?? live[field]
    saved[field] = live[field]
  }
  return changes
}

function changedHands(before: SeatHands, live: SeatHands): Partial<Record<SeatId, string[]>> {
  const changed: Partial<Record<SeatId, string[]>> = {}
  for (const id of SEATS) if (before[id] !== live[id]) changed[id] = live[id].map((card) => card.id)
  return changed
}

/** Returns the changes since the room was last saved, as JSON; null if there are none. */
export function serializeChanges(saved: SavedRoom, live: Room, atMs: number): string | null {
  const room = copyChanges(saved.room, live)
  const others = copyChanges(saved.others, savedOtherFields(live))
  let match: SavedChanges | undefined
  if (saved.match && live.match) {
    const { hands } = saved.match
    match = copyChanges(saved.match, live.match)
    // Only the changed hands are saved. A played card changes one hand, and the hands are the largest part of the
    // record.
    if (match?.hands) match.hands = changedHands(hands, live.match.hands)
  } else if (live.match) {
    match = saved.match = { ...live.match }
  }
  let seats: SavedChanges | undefined
  for (const id of SEATS) {
    const [known, seat] = [saved.seats[id], live.seats[id]]
    if (!known && !seat) continue
    if (known && seat) {
      const changes = copyChanges(known, seat)
      if (changes) seats = { ...seats, [id]: changes }
    } else {
      saved.seats[id] = seat && savedSeatFields(seat)
      seats = { ...seats, [id]: saved.seats[id] ?? null }
    }
  }
  return room || others || match || seats ? JSON.stringify({ atMs, room, others, match, seats }) : null
}

export function serializeRoom(saved: SavedRoom, atMs: number): string {
  return JSON.stringify({ matchVersion: MATCH_VERSION, atMs, ...saved })
}

const CARDS_BY_ID = new Map(buildDeck().map((card) => [card.id, card]))

/**
 * Returns the saved room, and the time at which it was last saved. Throws if its running match was saved by a server
 * with another version.
 */
export function parseSavedRoom(lines: readonly string[]): { saved: SavedRoom; atMs: number } {
  const { matchVersion, atMs: firstAtMs, ...saved } = JSON.parse(lines[0])
  let lastAtMs = firstAtMs
  for (const line of lines.slice(1)) {
    const { atMs, room, others, match, seats = {} } = JSON.parse(line)
    lastAtMs = atMs
    saved.room = applyChanges(saved.room, room)
    saved.others = applyChanges(saved.others, others)
    if (match?.hands && saved.match) {
      for (const id in match.hands) match.hands[id] = match.hands[id].map((card: string) => CARDS_BY_ID.get(card))
      match.hands = { ...saved.match.hands, ...match.hands }
    }
    saved.match = match ? applyChanges(saved.match, match) : saved.match
    for (const id in seats) {
      if (seats[id]) saved.seats[id] = applyChanges(saved.seats[id], seats[id])
      else delete saved.seats[id]
    }
  }
  if (saved.match && matchVersion !== MATCH_VERSION) {
    if (saved.room.overAtMs === null) throw new Error('its match was started by a server of another version')
    saved.match = convertFinishedMatch(saved.match)
  }
  return { saved, atMs: lastAtMs }
}

/** Converts a finished match of another version, whose result is still displayed. New fields get default values. */
function convertFinishedMatch(match: MatchState): MatchState {
  const bots = { P1: true, P2: true, P3: true, P4: true }
  const { match: defaults } = createMatch(ONLINE_MATCH_SETTINGS, bots, { now: 0, random: Math.random })
  return { ...defaults, ...match, ending: match.ending ?? 'finished', timers: [] }
}

function applyChanges(saved: SavedChanges | null | undefined, changes: SavedChanges = {}): SavedChanges {
  const updated = { ...saved }
  for (const [field, value] of Object.entries(changes)) {
    const before = saved?.[field]
    const isGrown = typeof value === 'object' && value !== null && 'added' in value && Array.isArray(value.added)
    updated[field] = isGrown && Array.isArray(before) ? [...before, ...Object(value).added] : value
  }
  return updated
}

/**
 * Restores a saved room. All deadlines are moved by the time for which the server was down. The match waits a few
 * seconds for its players, who lose no coins for this disconnect.
 */
export function restoreRoom(room: Room, { saved, atMs }: ReturnType<typeof parseSavedRoom>): void {
  const { context } = room
  const now = context.now()
  const postpone = (time: number) => time + now - atMs
  // Fields that the earlier server did not have keep the values of the new room.
  const fields = { ...savedRoomFields(room), ...saved.room }
  Object.assign(room, fields, {
    openedAtMs: postpone(fields.openedAtMs),
    lastActivityAtMs: postpone(fields.lastActivityAtMs),
    rematchLobby: fields.rematchLobby && {
      ...fields.rematchLobby,
      awaitHostUntilMs: postpone(fields.rematchLobby.awaitHostUntilMs),
    },
    firstVoteAtMs: fields.firstVoteAtMs && postpone(fields.firstVoteAtMs),
    overAtMs: fields.overAtMs && postpone(fields.overAtMs),
    published: { match: null, roomJson: '', revision: saved.others.revision },
    waitsUntilMs: null,
    match: saved.match && { ...saved.match, settings: matchSettings(context) },
  })
  const outageDisconnect = { ...newDisconnect(room, { seenHand: 0 }), duringHand: false, isServerOutage: true }
  for (const id of SEATS) {
    const seat = saved.seats[id]
    if (!seat) continue
    const disconnect = seat.disconnect && {
      ...newDisconnect(room, seat),
      ...seat.disconnect,
      atMs: postpone(seat.disconnect.atMs),
      expectedSinceMs: seat.disconnect.expectedSinceMs && postpone(seat.disconnect.expectedSinceMs),
    }
    room.seats[id] = {
      ...newSeat(context, seat),
      ...seat,
      commandResults: new Map(seat.lastReply ? [seat.lastReply] : []),
      disconnect: disconnect ?? (seat.isBot ? null : outageDisconnect),
    }
    if (seat.isUnnamed) expectAccountClaim(room, room.seats[id])
  }
  if (!room.match) return
  if (!isRunning(room)) {
    // The match is over, but the scorecard of the last hand may still be displayed. It stays open for the rest of its
    // time.
    room.match = postponeMatch(room.match, now - atMs)
    return
  }
  const waitMs = humansOf(room).some(isExpectedBack) ? scaled(context, RECONNECT_WAIT_MS) : 0
  room.waitsUntilMs = now + waitMs
  // The match's deadlines are moved by the downtime and the new pause. After an earlier restart, they already include
  // the pause until `fields.waitsUntilMs`, so only the time after that pause is added.
  room.match = postponeMatch(room.match, room.waitsUntilMs - Math.max(atMs, fields.waitsUntilMs ?? 0))
}
