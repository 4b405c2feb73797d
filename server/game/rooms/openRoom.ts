import { delaySnapshots, seatRecords } from '../matchRun'
import type { RoomRecord } from '../records/roomRecord'
import { isRunning, type RematchLobby, type Room } from '../room'
import { type parseSavedRoom, restoreRoom } from '../savedRoom'
import { publicStateJson } from '../snapshots'
import { closeDispensableRoom } from './capacity'
import type { RoomRegistry } from './roomRegistry'
import { runRoom } from './runRoom'

function newRoom(
  registry: RoomRegistry,
  roomCode: string,
  openedFrom: string,
  record: RoomRecord,
  rematchLobby: RematchLobby | null,
): Room {
  const { context, usedCodes } = registry
  let isUpdateScheduled = false
  const room: Room = {
    context,
    code: roomCode,
    openedFrom,
    openedAtMs: context.now(),
    lastActivityAtMs: context.now(),
    host: 'P1',
    seats: {},
    rematchLobby,
    votes: {},
    firstVoteAtMs: null,
    nextRoomCode: null,
    successorHost: null,
    nextRoomNamedAtMs: 0,
    hasNextMatchBegun: false,
    leftBehind: [],
    match: null,
    waitsUntilMs: null,
    overAtMs: null,
    isClosed: false,
    record,
    isResultPending: false,
    published: { match: null, roomJson: '', revision: 0 },
    chatCount: 0,
    chats: [],
    reactionCount: 0,
    lastReactionAtMs: 0,
    voiceDisabled: null,
    reusableLimiters: [],
    expiredTokens: [],
    timer: null,
    // Schedules an update of the room. It runs right after the current request, so that a busy server does not handle
    // all other requests first.
    changed() {
      if (isUpdateScheduled) return
      isUpdateScheduled = true
      process.nextTick(() => {
        isUpdateScheduled = false
        runRoom(registry, room)
      })
    },
  }
  record.onConfirmed(() => context.saveRoom(room))
  usedCodes.add(roomCode)
  return room
}

export function openRoom(
  registry: RoomRegistry,
  code: string,
  openedFrom: string,
  record: RoomRecord,
  rematchLobby: RematchLobby | null,
): Room {
  const { context, rooms, newRoomLimiter } = registry
  if (rooms.size >= context.settings.maxRooms) closeDispensableRoom(registry)
  const room = newRoom(registry, code, openedFrom, record, rematchLobby)
  rooms.set(code, room)
  newRoomLimiter(openedFrom, context.now()).take(context.now())
  // Schedules the room's timer, which closes the room if nobody takes a seat.
  room.changed()
  return room
}

/** Restores a room that an earlier process has saved. Throws if that is impossible. */
export function reopenRoom(registry: RoomRegistry, savedRoom: ReturnType<typeof parseSavedRoom>): void {
  const { context, records, rooms } = registry
  const { code, openedFrom } = savedRoom.saved.room
  const record = records.resume(code, savedRoom.saved.others.pendingCalls, () => seatRecords(room))
  const room = newRoom(registry, code, openedFrom, record, null)
  restoreRoom(room, savedRoom)
  publicStateJson(room, true)
  // A closed room is not reopened. It stays saved until the backend has confirmed all reports about it, such as the
  // result.
  if (room.isClosed) {
    context.saveRoom(room)
    return
  }
  rooms.set(code, room)
  if (room.match && !isRunning(room)) delaySnapshots(room, record.whenConfirmed())
  room.changed()
}
