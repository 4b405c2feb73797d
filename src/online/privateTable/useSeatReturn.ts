import { useCallback, useRef } from 'react'
import { isSeatId, type SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { clearLastPrivateRoom, readLastPrivateRoom } from '../room/privateRoomSession'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'

type Seat = { roomId?: string; playerId?: SeatId }

/**
 * Gives back a seat that the player no longer wants, for example when the server confirms it after "Cancel". Waits for
 * the first snapshot, because only seats in a waiting room may be given back: leaving a running match costs coins.
 */
export function useSeatReturn(
  socket: Pick<GameSocket, 'send' | 'onFrame' | 'lastPublicSnapshot'>,
  isRequested: (roomId: string) => boolean,
): (seat: Seat) => void {
  const unwantedSeat = useRef<Seat | null>(null)
  const { send, lastPublicSnapshot } = socket

  function leaveIfInLobby(table: RoomPublicSnapshot | null) {
    const { roomId, playerId } = unwantedSeat.current ?? {}
    if (!roomId || table?.roomId !== roomId) return
    unwantedSeat.current = null
    if (table.phase !== 'LOBBY' || isRequested(roomId) || !isSeatId(playerId)) return
    send({ type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId })
    if (readLastPrivateRoom(roomId)) clearLastPrivateRoom()
  }

  useSocketFrames(socket, ({ publicSnapshot }) => leaveIfInLobby(publicSnapshot))

  const latest = useRef(() => {})
  latest.current = () => leaveIfInLobby(lastPublicSnapshot)
  return useCallback((seat) => {
    unwantedSeat.current = seat
    latest.current()
  }, [])
}
