import { type readKept, restoreRoom } from '../keptRoom'
import { holdBack, seatRecords } from '../matchRun'
import type { RoomRecord } from '../records/roomRecord'
import { isRunning, type Reunion, type Room } from '../room'
import { publicStateText } from '../snapshots'
import type { Hall } from './hall'
import { runRoom } from './runRoom'
import { giveUpSpareRoom } from './space'

function newRoom(hall: Hall, code: string, openedFrom: string, record: RoomRecord, reunion: Reunion | null): Room {
  const { house, usedCodes } = hall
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
    successorHost: null,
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
    chats: [],
    reactionCount: 0,
    lastReactionAtMs: 0,
    voiceDisabled: null,
    spareAllowances: [],
    expiredTokens: [],
    timer: null,
    // Updates the room after the reply to the current request, but before the next connection is handled. A busy server
    // thus updates each room without waiting for all other requests.
    changed() {
      if (isSettling) return
      isSettling = true
      process.nextTick(() => {
        isSettling = false
        runRoom(hall, room)
      })
    },
  }
  record.onTold(() => house.keep(room))
  usedCodes.add(code)
  return room
}

export function openRoom(
  hall: Hall,
  code: string,
  openedFrom: string,
  record: RoomRecord,
  reunion: Reunion | null,
): Room {
  const { house, rooms, roomsOpened } = hall
  if (rooms.size >= house.settings.maxRooms) giveUpSpareRoom(hall)
  const room = newRoom(hall, code, openedFrom, record, reunion)
  rooms.set(code, room)
  roomsOpened(openedFrom, house.now()).take(house.now())
  // Schedules the room's timer, which closes the room if nobody takes a seat.
  room.changed()
  return room
}

/** Restores a room that an earlier process has saved. Throws if that is impossible. */
export function reopenRoom(hall: Hall, found: ReturnType<typeof readKept>): void {
  const { house, records, rooms } = hall
  const { code, openedFrom } = found.kept.room
  const record = records.resume(code, found.kept.others.owed, () => seatRecords(room))
  const room = newRoom(hall, code, openedFrom, record, null)
  restoreRoom(room, found)
  publicStateText(room, true)
  // A closed room is saved only until the backend has confirmed all calls.
  if (room.isClosed) {
    house.keep(room)
    return
  }
  rooms.set(code, room)
  if (room.match && !isRunning(room)) holdBack(room, record.settled())
  room.changed()
}
