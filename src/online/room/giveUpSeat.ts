import { newRequestId } from '../../engine/wire/requestIds'
import type { GameSocket } from '../socket/useGameSocket'
import { clearLastPrivateRoom, type HeldSeat, readLastPrivateRoom } from './privateRoomSession'

const givenUp = new Set<string>()

/** The player has left this table for good while this page was open. */
export const hasGivenUp = (roomId: string) => givenUp.has(roomId)

/**
 * The player leaves a match, or its result, for good. The others read at once that a computer player goes on, and
 * nothing leads this device back to the seat.
 */
export async function giveUpSeat({ sendInTurn }: Pick<GameSocket, 'sendInTurn'>, { roomId, playerId }: HeldSeat) {
  givenUp.add(roomId)
  if (readLastPrivateRoom(roomId)) clearLastPrivateRoom()
  await sendInTurn({ type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId })
}
