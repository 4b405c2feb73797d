import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { newRequestId } from '../../engine/wire/requestIds'
import type { GameSocket } from '../socket/useGameSocket'
import { retryLeave } from './giveUpSeat'
import { readLastPrivateRoom } from './privateRoomSession'

/**
 * Leaves the table at which this device has a seat, also if the table is open in another tab. Otherwise the players there
 * would wait for somebody who plays at another table. Has to be called before the new seat is stored, because the new
 * seat replaces the old one.
 *
 * @param leftMatch The table whose running match the player has agreed to leave, which may cost coins.
 */
export function leaveOtherTable(
  { request, page }: Pick<GameSocket, 'request' | 'page'>,
  roomId: string,
  leftMatch: string | null,
): void {
  const storedSeat = readLastPrivateRoom()
  if (!storedSeat || storedSeat.roomId === roomId) return
  const { playerId, reconnectToken } = storedSeat
  const leaveRequest = {
    type: 'LEAVE_ROOM',
    requestId: newRequestId('leave'),
    roomId: storedSeat.roomId,
    playerId,
    reconnectToken,
    guestId: loadOrCreateGuestIdentity().guestId,
    joinedRoomId: roomId,
    ...(storedSeat.roomId === leftMatch && { page }),
  } as const
  void request(leaveRequest).then((outcome) => {
    if (outcome.kind !== 'ok') void retryLeave(leaveRequest)
  })
}
