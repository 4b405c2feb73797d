import type { ErrorCode } from '../../../src/engine/wire/errorCodes'
import { ensure, RequestError } from '../requestError'
import type { ClientConnection, Room } from '../room'
import { claimPreparedRoom } from './claimRoom'
import { closingReasonOf } from './closedRooms'
import { type RoomRegistry, rematchRoomFor } from './roomRegistry'

/** A request that fails with one of these errors counts as an attempt to guess a room code. */
const COUNTS_AS_GUESS: ReadonlySet<ErrorCode> = new Set([
  'roomNotFound',
  'roomClosed',
  'roomIdle',
  'placeNeeded',
  'tableLost',
  'rateLimited',
  'serverBusy',
])

export function findRoom(registry: RoomRegistry, code: string, { ip }: ClientConnection): Room {
  const { context, rooms, guesses, lostCodes } = registry
  const room = rooms.get(code)
  if (room) return room
  guesses.ensureGuessLeft(ip, code, context.now())
  guesses.count(ip, code, context.now())
  throw new RequestError(lostCodes.has(code) ? 'tableLost' : (closingReasonOf(registry, code) ?? 'roomNotFound'))
}

/**
 * Returns the room with this code. Opens the room if a player has prepared it for a rematch and nobody has joined yet.
 */
export async function findOrClaimRoom(registry: RoomRegistry, code: string, { ip }: ClientConnection): Promise<Room> {
  const { context, rooms, guesses, usedCodes, lostCodes, claims } = registry
  const existingRoom = rooms.get(code)
  if (existingRoom) return existingRoom
  // The players of a finished table know the code of the next room, so their requests are not guesses.
  if (!rematchRoomFor(registry, code)) guesses.ensureGuessLeft(ip, code, context.now())
  // The attempt is counted before the backend responds, so that simultaneous attempts count as well.
  guesses.count(ip, code, context.now())
  try {
    const closing = closingReasonOf(registry, code)
    if (closing) throw new RequestError(closing)
    ensure(!lostCodes.has(code), 'tableLost')
    ensure(!usedCodes.has(code), 'roomNotFound')
    const pendingClaim = claims.get(code) ?? claimPreparedRoom(registry, code, ip).finally(() => claims.delete(code))
    claims.set(code, pendingClaim)
    const room = await pendingClaim
    guesses.forgive(ip, code, context.now())
    return room
  } catch (error) {
    const isGuess = error instanceof RequestError && COUNTS_AS_GUESS.has(error.reason)
    if (!isGuess) guesses.forgive(ip, code, context.now())
    throw error
  }
}
