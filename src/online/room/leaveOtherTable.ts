import { newRequestId } from '../../engine/wire/requestIds'
import type { GameSocket } from '../socket/useGameSocket'
import { readLastPrivateRoom } from './privateRoomSession'

/**
 * Leaves the waiting room in which this device has a seat. Otherwise the players there would wait two minutes for
 * somebody who plays at another table. Has to be called before the new seat is stored, because the new seat replaces
 * the old one.
 *
 * @param leftMatch The table whose running match the player has agreed to leave, which may cost coins.
 */
export function leaveOtherTable(
  { sendQueued, page }: Pick<GameSocket, 'sendQueued' | 'page'>,
  roomId: string,
  leftMatch: string | null,
): void {
  const storedSeat = readLastPrivateRoom()
  if (!storedSeat || storedSeat.roomId === roomId) return
  const { playerId, reconnectToken } = storedSeat
  void sendQueued({
    type: 'LEAVE_ROOM',
    requestId: newRequestId('leave'),
    roomId: storedSeat.roomId,
    playerId,
    reconnectToken,
    ...(storedSeat.roomId === leftMatch && { page }),
  })
}
