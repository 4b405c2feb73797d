import { maxPerNetwork, networkOf } from '../../networkOf'
import { abandonMatch } from '../matchRun'
import { ensure } from '../requestError'
import { hasSingleHuman, humansOf, isAway, isIdle, isRunning, type Room, SEAT_HOLD_MS, scaled } from '../room'
import { sendSnapshots } from '../snapshots'
import { removeRoom } from './closedRooms'
import type { RoomRegistry } from './roomRegistry'

/** A match counts as idle if none of its players has done anything for this time. */
const IDLE_MS = 3 * 60 * 1000
/** The share of an IP address's tables that can be waiting rooms before they are closed for others. */
const WAITING_ROOM_SHARE = 1 / 4
/**
 * Players wait much shorter than they play. If a larger share of all tables are waiting rooms, somebody is filling the
 * server with them.
 */
const MAX_TOTAL_WAITING_SHARE = 1 / 2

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

function countByIp(rooms: Room[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const { openedFrom } of rooms) counts.set(openedFrom, (counts.get(openedFrom) ?? 0) + 1)
  return counts
}

/**
 * Returns the rooms that can be closed if space is needed, in the order in which they are closed:
 *
 * 1. Tables that nobody has used for two minutes. Hosts who are sending the code to friends have that time to return.
 * 2. Other unused tables, players who wait alone, idle matches, and the waiting rooms of an IP address that has very many
 *    of them, or more than one while somebody is filling the server. Of all these, the IP address with the most tables
 *    loses its own first, so that a client that fills the server does not affect the others.
 */
function dispensableRooms({ context, rooms }: RoomRegistry): Room[] {
  const allRooms = [...rooms.values()]
  const waitingRooms = allRooms.filter(({ match }) => !match)
  const waitingRoomCounts = countByIp(waitingRooms)
  const isFlooded = waitingRooms.length > allRooms.length * MAX_TOTAL_WAITING_SHARE
  const maxWaitingRooms = isFlooded ? 1 : context.settings.maxRoomsPerIp * WAITING_ROOM_SHARE
  function isDispensable(room: Room): boolean {
    if (isUnused(room)) return true
    if (!room.match) return hasSingleHuman(room) || (waitingRoomCounts.get(room.openedFrom) ?? 0) > maxWaitingRooms
    return isIdle(room, IDLE_MS) && (isRunning(room) || hasSingleHuman(room))
  }
  const dispensable = allRooms.filter(isDispensable)
  const counts = countByIp(dispensable)
  return dispensable
    .map((room) => {
      const seenAtMs = lastSeenMs(room)
      const isForgotten = isUnused(room) && context.now() >= seenAtMs + scaled(context, SEAT_HOLD_MS)
      const presentCount = humansOf(room).filter(({ connection }) => connection).length
      // The room with the smallest numbers is closed first.
      return { room, rank: [isForgotten ? 0 : 1, -(counts.get(room.openedFrom) ?? 0), presentCount, seenAtMs] }
    })
    .sort((a, b) => a.rank.map((value, i) => value - b.rank[i]).find((difference) => difference !== 0) ?? 0)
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
  const { maxRooms, maxRoomsPerIp } = context.settings
  const origins = [...[...rooms.values()].map(({ openedFrom }) => openedFrom), ...ipsOpeningRooms]
  ensure(origins.filter((origin) => origin === ip).length < maxRoomsPerIp, 'rateLimited')
  const networkRooms = origins.filter((origin) => networkOf(origin) === networkOf(ip))
  ensure(networkRooms.length < maxPerNetwork(maxRoomsPerIp, maxRooms), 'rateLimited')
  ensure(!newRoomLimiter(ip, context.now()).isExhausted(context.now()), 'rateLimited')
  if (origins.length < maxRooms) return
  context.warnOnce(
    'tables',
    `all ${maxRooms} tables are taken. New ones can only replace those that hardly anybody uses (GAME_TABLES).`,
  )
  ensure(origins.length - dispensableRooms(registry).length < maxRooms, 'serverBusy')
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
