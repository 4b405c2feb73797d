import type { ErrorCode } from '../../../src/engine/wire/errorCodes'
import { SEAT_LOST } from '../../../src/engine/wire/serverFrames'
import { errorFrame } from '../requestError'
import { humansOf, MAX_ROOM_AGE_MS, type Room, scaled } from '../room'
import type { RoomRegistry } from './roomRegistry'

/** The reason why a room was closed. It is sent to its players, and later to everybody who requests the room. */
export type ClosingReason = Extract<ErrorCode, 'roomClosed' | 'roomIdle' | 'placeNeeded'>
export type ClosedRoom = { readonly atMs: number; readonly reason: ClosingReason }

/** The time for which requests for a closed room get the error "closed" instead of "not found". */
const CLOSED_ROOM_MEMORY_MS = 10 * 60 * 1000

/**
 * Rooms that were closed because they were idle or because space was needed are remembered for longer. Players who
 * return hours later then still learn the reason.
 */
const memoryMs = ({ reason }: ClosedRoom) => (reason === 'roomClosed' ? CLOSED_ROOM_MEMORY_MS : MAX_ROOM_AGE_MS)

export function removeRoom(registry: RoomRegistry, room: Room, reason: ClosingReason): void {
  const { context, rooms, closedRooms } = registry
  clearTimeout(room.timer ?? undefined)
  for (const { connection } of humansOf(room)) {
    if (!connection) continue
    connection.seated = null
    connection.send(errorFrame(SEAT_LOST, reason))
  }
  rooms.delete(room.code)
  if (!room.match) room.record.roomClosed()
  context.saveRoom(room)
  for (const code of closedRooms.keys()) if (!closingReasonOf(registry, code)) closedRooms.delete(code)
  closedRooms.set(room.code, { atMs: context.now(), reason })
}

export function closingReasonOf({ context, closedRooms }: RoomRegistry, code: string): ClosingReason | null {
  const closing = closedRooms.get(code)
  return closing && context.now() - closing.atMs < scaled(context, memoryMs(closing)) ? closing.reason : null
}
