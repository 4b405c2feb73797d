import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { readLastPrivateRoom } from './privateRoomSession'
import { type ReservedTable, reservedTableOf } from './useReservedSeat'

/** After this time, the match may have begun, and the server has to be asked. */
const RECENT_MS = 15_000

let leftTable: { table: RoomPublicSnapshot; atMs: number } | null = null

/** Called when the player leaves the page of a table with the seat still reserved. */
export function rememberLeftTable(table: RoomPublicSnapshot): void {
  leftTable = { table, atMs: performance.now() }
}

/** Returns the waiting room that the player has just left for another page, in which the seat is still reserved. */
export function findLeftWaitingRoom(): ReservedTable | null {
  const { table, atMs } = leftTable ?? {}
  const isRecent = atMs !== undefined && performance.now() - atMs < RECENT_MS
  if (!isRecent || table?.phase !== 'LOBBY' || !readLastPrivateRoom(table.roomId)) return null
  return reservedTableOf({ table, hasSeat: true, ending: null })
}
