import { createIpRateLimiter, type IpRateLimiter } from '../../rateLimits'
import type { Records } from '../records/records'
import type { Room, ServerContext } from '../room'
import type { ClosedRoom } from './closedRooms'
import { type CodeGuesses, createCodeGuesses } from './codeGuesses'

/** All rooms of this server, by their codes. */
export type RoomRegistry = {
  readonly context: ServerContext
  readonly records: Records
  readonly rooms: Map<string, Room>
  /** Codes are never used twice, because players get the rewards of a match only once for each room code. */
  readonly usedCodes: Set<string>
  readonly closedRooms: Map<string, ClosedRoom>
  /** The codes of saved rooms that could not be restored. */
  readonly lostCodes: Set<string>
  readonly claims: Map<string, Promise<Room>>
  /** The requests that are creating a room, by its code. */
  readonly creations: Map<string, Promise<unknown>>
  /**
   * Contains one IP address for each room that is still being created: that of the player who creates it. These rooms
   * count towards the limits as well.
   */
  readonly ipsOpeningRooms: string[]
  readonly newRoomLimiter: IpRateLimiter
  readonly joinLimiter: IpRateLimiter
  readonly guesses: CodeGuesses
  lastUpdateAtMs: number
  isStopped: boolean
}

export function createRoomRegistry(context: ServerContext, records: Records): RoomRegistry {
  const { rates, maxConnectionsPerIp } = context.settings
  return {
    context,
    records,
    rooms: new Map(),
    usedCodes: new Set(),
    closedRooms: new Map(),
    lostCodes: new Set(),
    claims: new Map(),
    creations: new Map(),
    ipsOpeningRooms: [],
    newRoomLimiter: createIpRateLimiter(rates.roomsOpened),
    joinLimiter: createIpRateLimiter({
      perSecond: rates.entry.perSecond * maxConnectionsPerIp,
      burst: rates.entry.burst * maxConnectionsPerIp,
    }),
    guesses: createCodeGuesses(rates.failedJoins),
    lastUpdateAtMs: context.now(),
    isStopped: false,
  }
}

/**
 * Counts an attempt to join a room. Returns false if the IP address has reached its limit, which all of its connections
 * share.
 */
export function countJoinAttempt({ context, joinLimiter }: RoomRegistry, ip: string): boolean {
  const { clockScale } = context.settings
  return joinLimiter(ip, context.now() / clockScale).take(context.now() / clockScale)
}

/** Marks a room as lost. Players who try to return to it get the error `tableLost`. */
export function markRoomLost({ usedCodes, lostCodes }: RoomRegistry, code: string): void {
  usedCodes.add(code)
  lostCodes.add(code)
}

/**
 * Returns the finished room whose players use this room code for their rematch. If several rooms name the same code,
 * the first one counts, so that nobody can take over the rematch of another room.
 */
export function rematchRoomFor({ rooms }: RoomRegistry, code: string): Room | undefined {
  return [...rooms.values()]
    .filter(({ nextRoomCode }) => nextRoomCode === code)
    .sort((a, b) => a.nextRoomNamedAtMs - b.nextRoomNamedAtMs)[0]
}

export function closeRoomRegistry(registry: RoomRegistry): void {
  registry.isStopped = true
  for (const room of registry.rooms.values()) {
    clearTimeout(room.timer ?? undefined)
    registry.context.saveRoom(room)
  }
}
