import { newRequestId } from '../../engine/wire/requestIds'
import type { GameConnection } from '../socket/gameConnection'
import { isFatalRebindError, isTableGone } from './errorTexts'
import { readLastPrivateRoom } from './privateRoomSession'
import { seatCredentials } from './seatCredentials'
import { type ReservedTable, reservedTableOf } from './useReservedSeat'

/**
 * Returns the table at which this device has a seat, without moving the seat to this page. It is `unknown` if the server
 * does not reply, or cannot tell at the moment.
 */
export async function findOwnTable({ request }: Pick<GameConnection, 'request'>): Promise<ReservedTable> {
  const seat = readLastPrivateRoom()
  if (!seat) return { kind: 'none' }
  const { roomId, reconnectToken } = seat
  const requestId = newRequestId('table')
  const outcome = await request({ type: 'GET_PUBLIC_STATE', requestId, roomId, ...seatCredentials(reconnectToken) })
  if (outcome.kind === 'ok')
    return reservedTableOf({ table: outcome.reply.publicSnapshot ?? null, hasSeat: true, ending: null })
  const isSeatLost = outcome.kind === 'refused' && (isFatalRebindError(outcome) || isTableGone(outcome))
  return { kind: isSeatLost ? 'none' : 'unknown' }
}
