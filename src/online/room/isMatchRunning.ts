import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** True if no more hands will be played. The phase `CLOSED` is not enough, because it also occurs between two hands. */
export function isTableOver(table: RoomPublicSnapshot): boolean {
  return table.phase === 'CLOSED' && (table.abandoned === true || isRoomMatchOver(table))
}

/** True if the table's page has something to show: a running match, or a result with the vote on a rematch. */
export const hasLiveTable = (table: RoomPublicSnapshot): boolean => table.phase !== 'LOBBY' && !table.abandoned

export const isMatchRunning = (table: RoomPublicSnapshot): boolean => table.phase !== 'LOBBY' && !isTableOver(table)
