import { isRoomMatchOver } from '../../engine/view/roomScorecard'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** True if no more hands will be played. The phase `CLOSED` is not enough, because it also occurs between two hands. */
export function isTableOver(table: RoomPublicSnapshot): boolean {
  return table.phase === 'CLOSED' && (table.abandoned === true || isRoomMatchOver(table))
}

export const isMatchRunning = (table: RoomPublicSnapshot): boolean => table.phase !== 'LOBBY' && !isTableOver(table)
