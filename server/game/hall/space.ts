import { abandonMatch } from '../matchRun'
import { demand } from '../refusal'
import { isForOne, isIdle, isRunning, type Room } from '../room'
import { publish } from '../snapshots'
import { forget } from './closedRooms'
import type { Hall } from './hall'

const LONE_MATCH_MS = 3 * 60 * 1000

/**
 * Returns the rooms that can be closed if space is needed: those where one player is waiting alone, or has not reacted
 * for a while in a match against bots.
 */
function spareRooms({ rooms }: Hall): Room[] {
  return [...rooms.values()].filter((room) => isForOne(room) && (!room.match || isIdle(room, LONE_MATCH_MS)))
}

/**
 * Closes a room to free space. The IP address with the most closable rooms loses its oldest one. A client that fills
 * the server therefore loses its own rooms first.
 */
export function giveUpSpareRoom(hall: Hall): void {
  const spare = spareRooms(hall)
  const heldFrom = (address: string) => spare.filter(({ openedFrom }) => openedFrom === address).length
  const [first] = spare
    .map((room) => ({ room, held: heldFrom(room.openedFrom) }))
    .sort((a, b) => b.held - a.held || a.room.openedAtMs - b.room.openedAtMs)
  if (!first) return
  const { room } = first
  if (isRunning(room)) abandonMatch(room)
  room.isHeldBack = false
  room.isClosed = true
  publish(room)
  forget(hall, room, 'placeNeeded')
}

export function demandSpaceFor(hall: Hall, address: string): void {
  const { house, rooms, opening, roomsOpened } = hall
  const { maxRooms } = house.settings
  const isFull = rooms.size + opening.length >= maxRooms
  if (isFull)
    house.warnOnce('tables', `all ${maxRooms} tables are taken, and soon nobody can open another (GAME_TABLES).`)
  demand(!isFull || rooms.size + opening.length - spareRooms(hall).length < maxRooms, 'serverBusy')
  const origins = [...[...rooms.values()].map(({ openedFrom }) => openedFrom), ...opening]
  demand(origins.filter((origin) => origin === address).length < house.settings.maxRoomsPerAddress, 'rateLimited')
  demand(!roomsOpened(address, house.now()).isSpent(house.now()), 'rateLimited')
}

/** Counts the new room towards the limits while the backend is being called. */
export async function whileOpening<Answer>({ opening }: Hall, address: string, asked: Promise<Answer>) {
  opening.push(address)
  return asked.finally(() => opening.splice(opening.indexOf(address), 1))
}
