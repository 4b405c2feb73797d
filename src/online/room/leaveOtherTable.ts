import { newRequestId } from '../../engine/wire/requestIds'
import type { GameSocket } from '../socket/useGameSocket'
import { readLastPrivateRoom } from './privateRoomSession'

/**
 * Call it before the seat at `roomId` is stored, which takes the place of the last one: friends in another waiting room
 * would else wait for two minutes for a player, or even a host, who sits here.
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
