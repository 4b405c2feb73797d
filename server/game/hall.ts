import type { RefusalReason } from '../../src/engine/wire/refusals'
import { createAddressAllowances } from '../rateLimits'
import { createCodeGuesses } from './codeGuesses'
import { type readKept, restoreRoom } from './keptRoom'
import { abandonMatch, holdBack, seatRecords } from './matchRun'
import type { Records, RoomRecord } from './records'
import { demand, Refusal } from './refusal'
import { newReunion } from './reunion'
import { type House, isForOne, isIdle, isRunning, type Link, peopleOf, type Reunion, type Room, scaled } from './room'
import { settleRoom } from './settleRoom'
import { publicStateText, publish } from './snapshots'

/** How long a closed table is told from one that never was. */
const REMEMBERED_MS = 10 * 60 * 1000
const LONE_MATCH_MS = 3 * 60 * 1000
/** Longer than a busy moment. */
const STANDSTILL_MS = 3000
/** The only form that the backend keeps. */
export const ROOM_CODE = /^[A-Z0-9]{6}$/

/** Whoever is told this about a code was guessing, also when a limit or a full house answers first. */
const COUNTS_AS_GUESS: ReadonlySet<RefusalReason> = new Set([
  'roomNotFound',
  'roomClosed',
  'tableLost',
  'rateLimited',
  'serverBusy',
])

/** All tables of this server, found by their codes. */
export type Hall = ReturnType<typeof createHall>

export function createHall(house: House, records: Records) {
  const rooms = new Map<string, Room>()
  /** A code names one match for ever, since players are paid by it. */
  const usedCodes = new Set<string>()
  const closedAt = new Map<string, number>()
  /** Tables of an earlier process that could not be brought back. */
  const lostCodes = new Set<string>()
  const claims = new Map<string, Promise<Room>>()
  /** Addresses whose new tables the backend is still being told of: those count as well. */
  const opening: string[] = []
  const roomsOpened = createAddressAllowances(house.settings.rates.roomsOpened)
  const { rates, maxConnectionsPerAddress, clockScale } = house.settings
  const entries = createAddressAllowances({
    perSecond: rates.entry.perSecond * maxConnectionsPerAddress,
    burst: rates.entry.burst * maxConnectionsPerAddress,
  })
  const guesses = createCodeGuesses(house.settings.rates.failedJoins)

  function newRoom(code: string, openedFrom: string, record: RoomRecord, reunion: Reunion | null): Room {
    let isSettling = false
    const room: Room = {
      house,
      code,
      openedFrom,
      openedAtMs: house.now(),
      touchedAtMs: house.now(),
      host: 'P1',
      seats: {},
      reunion,
      votes: {},
      firstVoteAtMs: null,
      successor: null,
      successorNamedAtMs: 0,
      hasSuccessorBegun: false,
      leftBehind: [],
      match: null,
      waitsUntilMs: null,
      overAtMs: null,
      isClosed: false,
      record,
      isHeldBack: false,
      published: { match: null, about: '', revision: 0 },
      chatCount: 0,
      reactionCount: 0,
      lastReactionAtMs: 0,
      voiceDisabled: null,
      spareAllowances: [],
      expiredTokens: [],
      timer: null,
      // After the answer to the request at hand, but before the next connection is heard: in a rush nobody waits until
      // everybody has been.
      changed() {
        if (isSettling) return
        isSettling = true
        process.nextTick(() => {
          isSettling = false
          settle(room)
        })
      },
    }
    record.onTold(() => house.keep(room))
    usedCodes.add(code)
    return room
  }

  function openRoom(code: string, openedFrom: string, record: RoomRecord, reunion: Reunion | null): Room {
    if (rooms.size >= house.settings.maxRooms) giveUpSpareRoom()
    const room = newRoom(code, openedFrom, record, reunion)
    rooms.set(code, room)
    roomsOpened(openedFrom, house.now()).take(house.now())
    // Should nobody sit down after all, it closes again.
    room.changed()
    return room
  }

  let awakeAtMs = house.now()

  /** A machine that stood still let nobody come back, so that time does not count as theirs. */
  function noteAwake(): void {
    const now = house.now()
    const gapMs = now - awakeAtMs
    awakeAtMs = now
    if (gapMs < STANDSTILL_MS) return
    for (const seat of [...rooms.values()].flatMap(peopleOf)) {
      if (seat.drop) seat.drop = { ...seat.drop, atMs: Math.min(now, seat.drop.atMs + gapMs) }
    }
  }

  let isStopped = false

  function settle(room: Room): void {
    if (isStopped) return
    noteAwake()
    try {
      settleRoom(room, () => forget(room))
      if (room.match && room.reunion) endReunion(room)
    } catch (error) {
      // Better a match that ends than one that hangs; the other tables never notice.
      console.error(`game server: room ${room.code} is given up`, error)
      if (isRunning(room)) {
        abandonMatch(room)
      } else {
        room.isClosed = true
        forget(room)
      }
    }
  }

  /** Whoever still sits at the table before hears that the others play already. */
  function endReunion(room: Room): void {
    room.reunion = null
    const before = meetingAt(room.code)
    if (!before) return
    before.hasSuccessorBegun = true
    before.changed()
  }

  function forget(room: Room): void {
    clearTimeout(room.timer ?? undefined)
    for (const { link } of peopleOf(room)) if (link) link.held = null
    rooms.delete(room.code)
    if (!room.match) room.record.roomClosed()
    house.keep(room)
    const now = house.now()
    for (const [code, atMs] of closedAt) {
      if (now - atMs < scaled(house, REMEMBERED_MS)) break
      closedAt.delete(code)
    }
    closedAt.set(room.code, now)
  }

  /** Tables that nobody would miss: one person waits in a lobby, or has long let the computer players play alone. */
  function spareRooms(): Room[] {
    return [...rooms.values()].filter((room) => isForOne(room) && (!room.match || isIdle(room, LONE_MATCH_MS)))
  }

  /** The oldest of whoever holds the most, so that one who fills the house makes room before everybody else. */
  function giveUpSpareRoom(): void {
    const spare = spareRooms()
    const heldFrom = (address: string) => spare.filter(({ openedFrom }) => openedFrom === address).length
    const [first] = spare
      .map((room) => ({ room, held: heldFrom(room.openedFrom) }))
      .sort((a, b) => b.held - a.held || a.room.openedAtMs - b.room.openedAtMs)
    if (!first) return
    const { room } = first
    if (isRunning(room)) abandonMatch(room)
    room.isHeldBack = false
    room.isClosed = true
    publish(room)
    forget(room)
  }

  function isClosed(code: string): boolean {
    const atMs = closedAt.get(code)
    return atMs !== undefined && house.now() - atMs < scaled(house, REMEMBERED_MS)
  }

  function demandSpaceFor(address: string): void {
    const isFull = rooms.size + opening.length >= house.settings.maxRooms
    demand(!isFull || rooms.size + opening.length - spareRooms().length < house.settings.maxRooms, 'serverBusy')
    const origins = [...[...rooms.values()].map(({ openedFrom }) => openedFrom), ...opening]
    demand(origins.filter((origin) => origin === address).length < house.settings.maxRoomsPerAddress, 'rateLimited')
    demand(!roomsOpened(address, house.now()).isSpent(house.now()), 'rateLimited')
  }

  async function whileOpening<Answer>(address: string, asked: Promise<Answer>): Promise<Answer> {
    opening.push(address)
    return asked.finally(() => opening.splice(opening.indexOf(address), 1))
  }

  /** Whoever overhears the code can only name it later, and so does not become the host there. */
  const meetingAt = (code: string): Room | undefined =>
    [...rooms.values()]
      .filter(({ successor }) => successor === code)
      .sort((a, b) => a.successorNamedAtMs - b.successorNamedAtMs)[0]

  /** A table that a player has prepared in the backend, or that the host of a finished one has announced. */
  async function prepared(code: string, before: Room | undefined) {
    const claimed = await records.claim(code)
    if (claimed.kind !== 'refused' || !before) return claimed
    const host = before.seats[before.host]
    return records.open(code, host?.userId ?? null)
  }

  async function claim(code: string, address: string): Promise<Room> {
    demand(ROOM_CODE.test(code), 'roomNotFound')
    demandSpaceFor(address)
    const before = meetingAt(code)
    const answer = await whileOpening(address, prepared(code, before))
    // While the backend does not answer, the word of the old table's host is enough.
    demand(answer.kind === 'open' || (answer.kind === 'unknown' && before), 'roomNotFound')
    const reunion = newReunion(house, before)
    const hostUserId = before?.seats[before.host]?.userId ?? null
    const record = answer.kind === 'open' ? answer.record : records.recordLater(code, hostUserId)
    const room = openRoom(code, address, record, reunion)
    room.host = before?.host ?? 'P1'
    if (!before && answer.kind === 'open' && answer.hostUserId) {
      reunion.guests.push({ seat: room.host, userId: answer.hostUserId, displayName: '', isComing: false })
    }
    return room
  }

  return {
    house,
    records,
    rooms,
    isClosed,
    noteAwake,
    /** As many as all connections of an address may ask: a new connection gives nobody more. */
    takeEntry: (address: string) => entries(address, house.now() / clockScale).take(house.now() / clockScale),
    /** Of all tables that this process has had, also of those that the backend is just being told of. */
    codes: () => [...usedCodes, ...claims.keys()].filter((code) => !lostCodes.has(code)),

    async create(code: string, hostUserId: string | null, { address }: Link): Promise<Room> {
      // First, or whoever has opened all they may could go on to ask which codes there are.
      demandSpaceFor(address)
      // Everybody at the old table hears where it meets again, and none of them may take the place first.
      demand(!usedCodes.has(code) && !meetingAt(code), 'roomExists')
      usedCodes.add(code)
      const opened = await whileOpening(address, records.open(code, hostUserId))
      demand(opened.kind === 'open', 'roomExists')
      return openRoom(code, address, opened.record, null)
    },

    find(code: string, { address }: Link): Room {
      const room = rooms.get(code)
      if (room) return room
      guesses.demandOneLeft(address, code, house.now())
      guesses.count(address, code, house.now())
      throw new Refusal(lostCodes.has(code) ? 'tableLost' : isClosed(code) ? 'roomClosed' : 'roomNotFound')
    },

    /** Also a table that nobody has opened yet, when a player has prepared it for a rematch. */
    async findOrClaim(code: string, { address }: Link): Promise<Room> {
      const known = rooms.get(code)
      if (known) return known
      // A table that another one has named is no guess, like one that is open.
      if (!meetingAt(code)) guesses.demandOneLeft(address, code, house.now())
      // Counted before the backend is asked, so that guesses sent all at once count as well.
      guesses.count(address, code, house.now())
      try {
        demand(!isClosed(code), 'roomClosed')
        demand(!lostCodes.has(code), 'tableLost')
        demand(!usedCodes.has(code), 'roomNotFound')
        const claimed = claims.get(code) ?? claim(code, address).finally(() => claims.delete(code))
        claims.set(code, claimed)
        const room = await claimed
        guesses.forgive(address, code, house.now())
        return room
      } catch (error) {
        const isGuess = error instanceof Refusal && COUNTS_AS_GUESS.has(error.reason)
        if (!isGuess) guesses.forgive(address, code, house.now())
        throw error
      }
    },

    /** A table of an earlier process goes on where it was. Throws when it cannot. */
    restore(found: ReturnType<typeof readKept>): void {
      const { code, openedFrom } = found.kept.room
      const record = records.resume(code, found.kept.others.owed, () => seatRecords(room))
      const room = newRoom(code, openedFrom, record, null)
      restoreRoom(room, found)
      publicStateText(room, true)
      // It is only kept for what the backend has yet to hear.
      if (room.isClosed) {
        house.keep(room)
        return
      }
      rooms.set(code, room)
      if (room.match && !isRunning(room)) holdBack(room, record.settled())
      room.changed()
    },

    /** Whoever comes back to the table hears of it. */
    noteLost(code: string): void {
      usedCodes.add(code)
      lostCodes.add(code)
    },

    close(): void {
      isStopped = true
      for (const room of rooms.values()) {
        clearTimeout(room.timer ?? undefined)
        house.keep(room)
      }
    },
  }
}
