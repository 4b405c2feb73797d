import type { RefusalReason } from '../../../src/engine/wire/refusals'
import { demand, Refusal } from '../refusal'
import type { Link, Room } from '../room'
import { claimPreparedRoom } from './claimRoom'
import { closingOf } from './closedRooms'
import { type Hall, meetingAt } from './hall'

/**
 * The errors after which a request for an unknown room counts as a guess. They include the errors of a rate limit and
 * of a full server.
 */
const COUNTS_AS_GUESS: ReadonlySet<RefusalReason> = new Set([
  'roomNotFound',
  'roomClosed',
  'roomIdle',
  'placeNeeded',
  'tableLost',
  'rateLimited',
  'serverBusy',
])

export function findRoom(hall: Hall, code: string, { address }: Link): Room {
  const { house, rooms, guesses, lostCodes } = hall
  const room = rooms.get(code)
  if (room) return room
  guesses.demandOneLeft(address, code, house.now())
  guesses.count(address, code, house.now())
  throw new Refusal(lostCodes.has(code) ? 'tableLost' : (closingOf(hall, code) ?? 'roomNotFound'))
}

/**
 * Returns the room with this code. Opens the room if a player has prepared it for a rematch and nobody has joined yet.
 */
export async function findOrClaimRoom(hall: Hall, code: string, { address }: Link): Promise<Room> {
  const { house, rooms, guesses, usedCodes, lostCodes, claims } = hall
  const known = rooms.get(code)
  if (known) return known
  // The players of a finished table know the code of the next room, so their requests are not guesses.
  if (!meetingAt(hall, code)) guesses.demandOneLeft(address, code, house.now())
  // Counted before the backend responds, so that simultaneous guesses count as well.
  guesses.count(address, code, house.now())
  try {
    const closing = closingOf(hall, code)
    if (closing) throw new Refusal(closing)
    demand(!lostCodes.has(code), 'tableLost')
    demand(!usedCodes.has(code), 'roomNotFound')
    const claimed = claims.get(code) ?? claimPreparedRoom(hall, code, address).finally(() => claims.delete(code))
    claims.set(code, claimed)
    const room = await claimed
    guesses.forgive(address, code, house.now())
    return room
  } catch (error) {
    const isGuess = error instanceof Refusal && COUNTS_AS_GUESS.has(error.reason)
    if (!isGuess) guesses.forgive(address, code, house.now())
    throw error
  }
}
