import { newRequestId } from '../../engine/wire/requestIds'
import type { GameSocket } from '../socket/useGameSocket'
import { readLastPrivateRoom } from './privateRoomSession'

/**
 * Leaves the waiting room in which this device has a seat. Call it before the seat at `roomId` is stored, which
 * replaces the stored one. Otherwise the players there would wait two minutes for somebody who plays at another table.
 */
export function leaveOtherTable({ sendInTurn }: Pick<GameSocket, 'sendInTurn'>, roomId: string): void {
  const held = readLastPrivateRoom()
  if (!held || held.roomId === roomId) return
  const { playerId, reconnectToken } = held
  void sendInTurn({
    type: 'LEAVE_ROOM',
    requestId: newRequestId('leave'),
    roomId: held.roomId,
    playerId,
    reconnectToken,
  })
}
