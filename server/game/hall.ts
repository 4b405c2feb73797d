import { abandonMatch } from './matchRun'
import { createAddressAllowances } from './rateLimits'
import { NO_RECORD, type Records, type RoomRecord } from './records'
import { demand, Refusal } from './refusal'
import { type House, isRunning, type Link, peopleOf, type Reunion, type Room, scaled } from './room'
import { settleRoom } from './settleRoom'

/** How long a closed table is told from one that never was. */
const REMEMBERED_MS = 10 * 60 * 1000
const AWAIT_HOST_MS = 60_000

/** All tables of this server, found by their codes. */
export type Hall = ReturnType<typeof createHall>

export function createHall(house: House, records: Records) {
  const rooms = new Map<string, Room>()
  /** A code names one match for ever, since players are paid by it. */
  const usedCodes = new Set<string>()
  const closedAt = new Map<string, number>()
  const claims = new Map<string, Promise<Room>>()
  const roomsOpened = createAddressAllowances(house.settings.rates.roomsOpened)
  const failedJoins = createAddressAllowances(house.settings.rates.failedJoins)

  function openRoom(code: string, record: RoomRecord, reunion: Reunion | null): Room {
    let isSettling = false
    const room: Room = {
      house,
      code,
      openedAtMs: house.now(),
      host: 'P1',
      seats: {},
      reunion,
      successor: null,
      match: null,
      overAtMs: null,
      isClosed: false,
      record,
      isHeldBack: false,
      published: { match: null, about: '', revision: 0 },
      chatCount: 0,
      reactionCount: 0,
      lastReactionAtMs: 0,
      voiceDisabled: null,
      expiredTokens: new Set(),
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
    rooms.set(code, room)
    usedCodes.add(code)
    // Should nobody sit down after all, it closes again.
    room.changed()
    return room
  }

  function settle(room: Room): void {
    try {
      settleRoom(room, () => forget(room))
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

  function forget(room: Room): void {
    clearTimeout(room.timer ?? undefined)
    for (const { link } of peopleOf(room)) if (link) link.held = null
    rooms.delete(room.code)
    if (!room.match) room.record.roomClosed()
    const now = house.now()
    for (const [code, atMs] of closedAt) {
      if (now - atMs < scaled(house, REMEMBERED_MS)) break
      closedAt.delete(code)
    }
    closedAt.set(room.code, now)
  }

  function isClosed(code: string): boolean {
    const atMs = closedAt.get(code)
    return atMs !== undefined && house.now() - atMs < scaled(house, REMEMBERED_MS)
  }

  async function claim(code: string): Promise<Room> {
    demand(rooms.size < house.settings.maxRooms, 'serverBusy')
    const answer = await records.claim(code)
    const before = [...rooms.values()].find((room) => room.successor === code)
    // While the backend does not answer, the word of the old table's host is enough.
    demand(answer.kind === 'open' || (answer.kind === 'unknown' && before), 'roomNotFound')
    const reunion = {
      guests: before ? peopleOf(before).map(({ id, userId, displayName }) => ({ seat: id, userId, displayName })) : [],
      awaitHostUntilMs: house.now() + scaled(house, AWAIT_HOST_MS),
    }
    const room = openRoom(code, answer.kind === 'open' ? answer.record : NO_RECORD, reunion)
    room.host = before?.host ?? 'P1'
    if (!before && answer.kind === 'open' && answer.hostUserId) {
      reunion.guests.push({ seat: room.host, userId: answer.hostUserId, displayName: '' })
    }
    return room
  }

  return {
    house,
    records,
    rooms,
    isClosed,

    async create(code: string, hostUserId: string | null, { address }: Link): Promise<Room> {
      demand(!usedCodes.has(code), 'roomExists')
      demand(rooms.size < house.settings.maxRooms, 'serverBusy')
      demand(roomsOpened(address, house.now()).take(house.now()), 'rateLimited')
      usedCodes.add(code)
      const opened = await records.open(code, hostUserId)
      demand(opened.kind === 'open', 'roomExists')
      return openRoom(code, opened.record, null)
    },

    find(code: string): Room {
      const room = rooms.get(code)
      if (!room) throw new Refusal(isClosed(code) ? 'roomClosed' : 'roomNotFound')
      return room
    },

    /** Also a table that nobody has opened yet, when a player has prepared it for a rematch. */
    async findOrClaim(code: string, { address }: Link): Promise<Room> {
      const known = rooms.get(code)
      if (known) return known
      const guesses = failedJoins(address, house.now())
      demand(!guesses.isSpent(house.now()), 'rateLimited')
      try {
        demand(!isClosed(code), 'roomClosed')
        demand(!usedCodes.has(code), 'roomNotFound')
        const claimed = claims.get(code) ?? claim(code).finally(() => claims.delete(code))
        claims.set(code, claimed)
        return await claimed
      } catch (error) {
        guesses.take(house.now())
        throw error
      }
    },

    close(): void {
      for (const room of rooms.values()) {
        room.isClosed = true
        clearTimeout(room.timer ?? undefined)
      }
    },
  }
}
