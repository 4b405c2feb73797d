import { abandonMatch } from '../matchRun'
import { ensure } from '../requestError'
import { hasSingleHuman, isIdle, isRunning, type Room } from '../room'
import { sendSnapshots } from '../snapshots'
import { removeRoom } from './closedRooms'
import type { RoomRegistry } from './roomRegistry'

const LONE_MATCH_MS = 3 * 60 * 1000

/**
 * Returns the rooms that can be closed if space is needed: those where one player is waiting alone, or has not reacted
 * for a while in a match against bots.
 */
function dispensableRooms({ rooms }: RoomRegistry): Room[] {
  return [...rooms.values()].filter((room) => hasSingleHuman(room) && (!room.match || isIdle(room, LONE_MATCH_MS)))
}

/**
 * Closes a room to free space. The IP address with the most closable rooms loses its oldest one. A client that fills
 * the server therefore loses its own rooms first.
 */
export function closeDispensableRoom(registry: RoomRegistry): void {
  const dispensable = dispensableRooms(registry)
  const countFrom = (ip: string) => dispensable.filter(({ openedFrom }) => openedFrom === ip).length
  const [first] = dispensable
    .map((room) => ({ room, closableRoomCount: countFrom(room.openedFrom) }))
    .sort((a, b) => b.closableRoomCount - a.closableRoomCount || a.room.openedAtMs - b.room.openedAtMs)
  if (!first) return
  const { room } = first
  if (isRunning(room)) abandonMatch(room)
  room.isResultPending = false
  room.isClosed = true
  sendSnapshots(room)
  removeRoom(registry, room, 'placeNeeded')
}

export function ensureCapacity(registry: RoomRegistry, ip: string): void {
  const { context, rooms, ipsOpeningRooms, newRoomLimiter } = registry
  const { maxRooms } = context.settings
  const isFull = rooms.size + ipsOpeningRooms.length >= maxRooms
  if (isFull)
    context.warnOnce('tables', `all ${maxRooms} tables are taken, and soon nobody can open another (GAME_TABLES).`)
  ensure(!isFull || rooms.size + ipsOpeningRooms.length - dispensableRooms(registry).length < maxRooms, 'serverBusy')
  const origins = [...[...rooms.values()].map(({ openedFrom }) => openedFrom), ...ipsOpeningRooms]
  ensure(origins.filter((origin) => origin === ip).length < context.settings.maxRoomsPerIp, 'rateLimited')
  ensure(!newRoomLimiter(ip, context.now()).isExhausted(context.now()), 'rateLimited')
}

/** Counts the new room towards the limits while the backend is being called. */
export async function reserveWhileOpening<Answer>(
  { ipsOpeningRooms }: RoomRegistry,
  ip: string,
  roomRequest: Promise<Answer>,
) {
  ipsOpeningRooms.push(ip)
  return roomRequest.finally(() => ipsOpeningRooms.splice(ipsOpeningRooms.indexOf(ip), 1))
}
