import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** Nothing is played here any more. Between two hands a table is `CLOSED`, too. */
export function isTableOver(table: RoomPublicSnapshot): boolean {
  return table.phase === 'CLOSED' && (table.abandoned === true || isRoomMatchOver(table))
}

export const isMatchRunning = (table: RoomPublicSnapshot): boolean => table.phase !== 'LOBBY' && !isTableOver(table)
