import { type AddressAllowances, createAddressAllowances } from '../../rateLimits'
import type { Records } from '../records/records'
import type { House, Room } from '../room'
import type { Closing } from './closedRooms'
import { type CodeGuesses, createCodeGuesses } from './codeGuesses'

/** All tables of this server, found by their codes. */
export type Hall = {
  readonly house: House
  readonly records: Records
  readonly rooms: Map<string, Room>
  /** A code names one match for ever, since players are paid by it. */
  readonly usedCodes: Set<string>
  readonly closings: Map<string, Closing>
  /** Tables of an earlier process that could not be brought back. */
  readonly lostCodes: Set<string>
  readonly claims: Map<string, Promise<Room>>
  /** Addresses whose new tables the backend is still being told of: those count as well. */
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

/** An address may enter as often as all its connections may ask: a new connection gives nobody more. */
export function takeEntry({ house, entries }: Hall, address: string): boolean {
  const { clockScale } = house.settings
  return entries(address, house.now() / clockScale).take(house.now() / clockScale)
}

/** Whoever comes back to the table hears of it. */
export function noteLost({ usedCodes, lostCodes }: Hall, code: string): void {
  usedCodes.add(code)
  lostCodes.add(code)
}

/**
 * The table whose people meet again at this code. Whoever overhears the code can only name it later, and so does not
 * become the host there.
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
