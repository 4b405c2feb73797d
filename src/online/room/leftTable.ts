import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** After this time, the match may have begun, and the server has to be asked. */
const RECENT_MS = 15_000

let leftTable: { table: RoomPublicSnapshot; atMs: number } | null = null

/** Called when the player leaves the page of a table with the seat still reserved. */
export function rememberLeftTable(table: RoomPublicSnapshot): void {
  leftTable = { table, atMs: performance.now() }
}

/** Returns the state of a table whose page the player has just left, which saves a request to the server. */
export function recentlyLeftTable(roomId: string): RoomPublicSnapshot | null {
  if (!leftTable || leftTable.table.roomId !== roomId || performance.now() - leftTable.atMs > RECENT_MS) return null
  return leftTable.table
}
