import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { readLastPrivateRoom } from './privateRoomSession'
import { type ReservedTable, reservedTableOf } from './useReservedSeat'

/** After this time, the match may have begun, and the server has to be asked. */
const RECENT_MS = 15_000

/** Players may not have noticed what has changed within this time before they left the page. */
const NOTICE_MS = 3000

let leftTable: { table: RoomPublicSnapshot; atMs: number } | null = null

/** Records which state of a table the player has noticed. */
export function createTableObserver(first: RoomPublicSnapshot | null) {
  let [noticed, latest, receivedAtMs] = [first, first, performance.now()]
  return {
    receive(table: RoomPublicSnapshot): void {
      if (!noticed || performance.now() - receivedAtMs >= NOTICE_MS) noticed = latest ?? table
      latest = table
      receivedAtMs = performance.now()
    },
    noticedRevision: () => (performance.now() - receivedAtMs >= NOTICE_MS ? latest : noticed)?.revision ?? 0,
  }
}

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
