import { demand } from '../refusal'
import { newReunion } from '../reunion'
import type { Link, Room } from '../room'
import { type Hall, meetingAt } from './hall'
import { openRoom } from './openRoom'
import { demandSpaceFor, whileOpening } from './space'

/** The format of the codes in the backend. */
export const ROOM_CODE = /^[A-Z0-9]{6}$/

/** Opens a room with a code that was never used before. */
export async function claimNewRoom(
  hall: Hall,
  code: string,
  hostUserId: string | null,
  { address }: Link,
): Promise<Room> {
  const { records, usedCodes } = hall
  // The limits are checked before the code. Otherwise a client that has reached its limit could find out which codes
  // exist.
  demandSpaceFor(hall, address)
  // The code of a finished table's next room is refused. All players of the table know the code, and none of them may
  // create the room separately.
  demand(!usedCodes.has(code) && !meetingAt(hall, code), 'roomExists')
  usedCodes.add(code)
  const opened = await whileOpening(hall, address, records.open(code, hostUserId))
  demand(opened.kind === 'open', 'roomExists')
  return openRoom(hall, code, address, opened.record, null)
}

/**
 * Opens a room that a player has prepared in the backend, or whose code the host of a finished table has sent to the
 * players.
 */
export async function claimPreparedRoom(hall: Hall, code: string, address: string): Promise<Room> {
  const { house, records } = hall
  demand(ROOM_CODE.test(code), 'roomNotFound')
  demandSpaceFor(hall, address)
  const before = meetingAt(hall, code)
  const answer = await whileOpening(hall, address, prepared(hall, code, before))
  // If the backend does not respond, only a code that the host of a finished table has sent to the players is accepted.
  demand(answer.kind === 'open' || (answer.kind === 'unknown' && before), 'roomNotFound')
  const reunion = newReunion(house, before)
  const host = before?.successorHost ?? 'P1'
  const hostUserId = before?.seats[host]?.userId ?? null
  const record = answer.kind === 'open' ? answer.record : records.recordLater(code, hostUserId)
  const room = openRoom(hall, code, address, record, reunion)
  room.host = host
  if (!before && answer.kind === 'open' && answer.hostUserId) {
    reunion.guests.push({ seat: host, userId: answer.hostUserId, guest: null, displayName: '', isComing: false })
  }
  return room
}

async function prepared({ records }: Hall, code: string, before: Room | undefined) {
  const claimed = await records.claim(code)
  if (claimed.kind !== 'refused' || !before) return claimed
  const host = before.successorHost && before.seats[before.successorHost]
  return records.open(code, host?.userId ?? null)
}
