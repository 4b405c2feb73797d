import { ROOM_CODE_PATTERN } from '../../../src/engine/wire/roomCode'
import { newRematchLobby } from '../rematchLobby'
import { ensure } from '../requestError'
import type { ClientConnection, Room } from '../room'
import { ensureCapacity, reserveWhileOpening } from './capacity'
import { openRoom } from './openRoom'
import { type RoomRegistry, rematchRoomFor } from './roomRegistry'

/** Opens a room with a code that was never used before. */
export async function claimNewRoom(
  registry: RoomRegistry,
  code: string,
  hostUserId: string | null,
  { ip }: ClientConnection,
): Promise<Room> {
  const { records, usedCodes } = registry
  // The limits are checked before the code. Otherwise a client that has reached its limit could find out which codes
  // exist.
  ensureCapacity(registry, ip)
  // The code of a room for a rematch is refused. All players of the finished match know this code, so one of them could
  // otherwise create the room separately.
  ensure(!usedCodes.has(code) && !rematchRoomFor(registry, code), 'roomExists')
  usedCodes.add(code)
  const opening = await reserveWhileOpening(registry, ip, records.open(code, hostUserId))
  ensure(opening.kind === 'open', 'roomExists')
  return openRoom(registry, code, ip, opening.record, null)
}

/**
 * Opens a room that a player has prepared in the backend, or whose code the host of a finished table has sent to the
 * players.
 */
export async function claimPreparedRoom(registry: RoomRegistry, code: string, ip: string): Promise<Room> {
  const { context, records } = registry
  ensure(ROOM_CODE_PATTERN.test(code), 'roomNotFound')
  ensureCapacity(registry, ip)
  const previousRoom = rematchRoomFor(registry, code)
  const result = await reserveWhileOpening(registry, ip, claimOrOpenRoom(registry, code, previousRoom))
  // If the backend does not respond, only codes for a rematch are accepted: those that the host of a finished match has
  // sent to the players.
  ensure(result.kind === 'open' || (result.kind === 'unknown' && previousRoom), 'roomNotFound')
  const rematchLobby = newRematchLobby(context, previousRoom)
  const host = previousRoom?.successorHost ?? 'P1'
  const hostUserId = previousRoom?.seats[host]?.userId ?? null
  const record = result.kind === 'open' ? result.record : records.retryLater(code, hostUserId)
  const room = openRoom(registry, code, ip, record, rematchLobby)
  room.host = host
  if (!previousRoom && result.kind === 'open' && result.hostUserId) {
    rematchLobby.guests.push({ seat: host, userId: result.hostUserId, guest: null, displayName: '', isComing: false })
  }
  return room
}

async function claimOrOpenRoom({ records }: RoomRegistry, code: string, previousRoom: Room | undefined) {
  const claim = await records.claim(code)
  if (claim.kind !== 'refused' || !previousRoom) return claim
  const host = previousRoom.successorHost && previousRoom.seats[previousRoom.successorHost]
  const opening = await records.open(code, host?.userId ?? null)
  if (opening.kind === 'open' || previousRoom.hasNextMatchBegun) return opening
  // The code is also taken if the server was restarted after the backend had opened the room and before the room was
  // saved. The backend still expects that room, so it can open now.
  const endedCodes = await records.endLostRooms({ saved: [code], lost: [] })
  return endedCodes.includes(code) ? opening : { kind: 'unknown' as const }
}
