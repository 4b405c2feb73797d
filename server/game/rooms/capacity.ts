import { abandonMatch } from '../matchRun'
import { ensure } from '../requestError'
import { hasSingleHuman, humansOf, isAway, isIdle, isRunning, type Room, SEAT_HOLD_MS, scaled } from '../room'
import { sendSnapshots } from '../snapshots'
import { removeRoom } from './closedRooms'
import type { RoomRegistry } from './roomRegistry'

/** A table counts as idle if none of its players has done anything for this time. */
const IDLE_MS = 3 * 60 * 1000

/** True if no player is at the table and no hand was ever finished. */
function isUnused(room: Room): boolean {
  const { match } = room
  if (!match) return humansOf(room).every((seat) => isAway(room, seat))
  const isFirstHand = match.handNumber === 1 && match.handResult === null
  return isFirstHand && humansOf(room).every(({ isTakenOver, hasLeft }) => isTakenOver || hasLeft)
}

/** The time at which somebody was last seen at the table. */
const lastSeenMs = (room: Room) =>
  Math.max(room.lastActivityAtMs, ...humansOf(room).map(({ disconnect }) => disconnect?.atMs ?? 0))

/**
 * Returns the rooms that can be closed if space is needed, in the order in which they are closed:
 *
 * 1. Tables that nobody has used for two minutes. Hosts who are sending the code to friends have that time to return.
 * 2. Other unused tables, those of players who wait alone, and idle ones. Of these, the IP address with the most tables
 *    loses its own first, so that a client that fills the server does not affect the others.
 */
function dispensableRooms({ context, rooms }: RoomRegistry): Room[] {
  const candidates = [...rooms.values()].flatMap((room) => {
    const isEmpty = isUnused(room)
    if (!isEmpty && !(hasSingleHuman(room) && !room.match) && !isIdle(room, IDLE_MS)) return []
    const seenAtMs = lastSeenMs(room)
    return {
      room,
      isEmpty,
      seenAtMs,
      isForgotten: isEmpty && context.now() >= seenAtMs + scaled(context, SEAT_HOLD_MS),
    }
  })
  const countByIp = new Map<string, number>()
  for (const { room } of candidates) countByIp.set(room.openedFrom, (countByIp.get(room.openedFrom) ?? 0) + 1)
  const countOf = ({ openedFrom }: Room) => countByIp.get(openedFrom) ?? 0
  return candidates
    .sort(
      (a, b) =>
        Number(b.isForgotten) - Number(a.isForgotten) ||
        countOf(b.room) - countOf(a.room) ||
        Number(b.isEmpty) - Number(a.isEmpty) ||
        a.seenAtMs - b.seenAtMs,
    )
    .map(({ room }) => room)
}

/** Closes a room to free space. */
export function closeDispensableRoom(registry: RoomRegistry): void {
  const [room] = dispensableRooms(registry)
  if (!room) return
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
