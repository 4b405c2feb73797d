import { type AddressAllowances, createAddressAllowances } from '../../rateLimits'
import type { Records } from '../records/records'
import type { House, Room } from '../room'
import type { Closing } from './closedRooms'
import { type CodeGuesses, createCodeGuesses } from './codeGuesses'

/** All rooms of this server, by their codes. */
export type Hall = {
  readonly house: House
  readonly records: Records
  readonly rooms: Map<string, Room>
  /** Codes are never used twice, because rewards are paid by room code. */
  readonly usedCodes: Set<string>
  readonly closings: Map<string, Closing>
  /** The codes of saved rooms that could not be restored. */
  readonly lostCodes: Set<string>
  readonly claims: Map<string, Promise<Room>>
  /**
   * The IP addresses that are creating a room while the backend is being called. These rooms count towards the limits
   * as well.
   */
  readonly opening: string[]
  readonly roomsOpened: AddressAllowances
  readonly entries: AddressAllowances
  readonly guesses: CodeGuesses
  awakeAtMs: number
  isStopped: boolean
}

export function createHall(house: House, records: Records): Hall {
  const { rates, maxConnectionsPerAddress } = house.settings
  return {
    house,
    records,
    rooms: new Map(),
    usedCodes: new Set(),
    closings: new Map(),
    lostCodes: new Set(),
    claims: new Map(),
    opening: [],
    roomsOpened: createAddressAllowances(rates.roomsOpened),
    entries: createAddressAllowances({
      perSecond: rates.entry.perSecond * maxConnectionsPerAddress,
      burst: rates.entry.burst * maxConnectionsPerAddress,
    }),
    guesses: createCodeGuesses(rates.failedJoins),
    awakeAtMs: house.now(),
    isStopped: false,
  }
}

/**
 * Limits attempts to join by IP address. The limit is that of all its connections together, so that new connections do
 * not raise it.
 */
export function takeEntry({ house, entries }: Hall, address: string): boolean {
  const { clockScale } = house.settings
  return entries(address, house.now() / clockScale).take(house.now() / clockScale)
}

/** Marks a room as lost. Players who return to the room get this reason as the error. */
export function noteLost({ usedCodes, lostCodes }: Hall, code: string): void {
  usedCodes.add(code)
  lostCodes.add(code)
}

/**
 * Returns the finished room whose rematch has this code. If several rooms have named the same code, the first one
 * counts. A player who learns the code and names it in another room therefore does not become host of the rematch.
 */
export function meetingAt({ rooms }: Hall, code: string): Room | undefined {
  return [...rooms.values()]
    .filter(({ successor }) => successor === code)
    .sort((a, b) => a.successorNamedAtMs - b.successorNamedAtMs)[0]
}

export function closeHall(hall: Hall): void {
  hall.isStopped = true
  for (const room of hall.rooms.values()) {
    clearTimeout(room.timer ?? undefined)
    hall.house.keep(room)
  }
}
