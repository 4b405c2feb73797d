/*
 * Provides the requests that a seated player can make in the waiting room: changing the seat,
 * being ready, and starting with or without bots. Each action first checks the stored seat, and
 * all but the ready switch also check the lobby, before useRoomAction sends the request and tracks
 * its progress and error. A successful seat change is written back through `storeSeat`, because
 * later requests take their playerId from the stored seat.
 */
import { useEffect, useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { StoredSeat } from '../room/privateRoomSession'
import type { GameSocket } from '../socket/useGameSocket'
import type { WaitingRoomState } from './lobby'
import { useRoomAction } from './useRoomAction'

type Options = {
  socket: GameSocket
  roomId: string
  session: StoredSeat | null
  lobby: WaitingRoomState
  /** True if the host wants bots on the empty seats. */
  fillsSeats: boolean
  storeSeat: (seat: StoredSeat) => void
}

/** The actions of a seated player in the waiting room, with their progress and errors. */
export function useRoomActions({ socket, roomId, session, lobby, fillsSeats, storeSeat }: Options) {
  // Seat, readiness and start have separate trackers, so a pending seat change does not block the
  // ready button. Both ways of starting share one tracker, so a second start is ignored while the
  // first is pending.
  const seating = useRoomAction<RoomRequest<'SELECT_SEAT'>>(socket)
  const readiness = useRoomAction<RoomRequest<'SET_READY'>>(socket)
  const starting = useRoomAction<RoomRequest<'START_MATCH' | 'START_MATCH_WITH_BOTS'>>(socket)
  /** True from the press of "I'm ready" until the snapshot shows it, which is a moment after the server's reply. */
  const [wantsReady, setWantsReady] = useState(false)
  // The snapshot has caught up, so the temporary wish is no longer needed.
  useEffect(() => {
    if (lobby.isReady) setWantsReady(false)
  }, [lobby.isReady])

  return {
    wantsReady,
    errors: { seat: seating.error, ready: readiness.error, start: starting.error },
    pending: {
      seat: seating.pending?.targetSeatId ?? null,
      ready: readiness.pending !== null,
      start: starting.pending?.type ?? null,
    },
    startWithBots() {
      if (!session || !lobby.isHost || !lobby.isOpen) return
      const { playerId } = session
      starting.act({ type: 'START_MATCH_WITH_BOTS', requestId: newRequestId('startbots'), roomId, playerId })
    },
    sitAt(targetSeatId: SeatId) {
      if (!session || !lobby.isOpen || targetSeatId === session.playerId) return
      // Answers from the latest lobby state without a request. Somebody can still take the seat
      // before the server handles the request, which then comes back as an ordinary error.
      if (lobby.players.some(({ playerId }) => playerId === targetSeatId)) {
        seating.setError('That seat was just taken. Please choose another seat.')
        return
      }
      // The callback also runs for a successful reply that arrives after the timeout, so the new
      // seat is stored in that case too.
      seating.act({ type: 'SELECT_SEAT', requestId: newRequestId('seat'), roomId, targetSeatId }, (reply) => {
        // A reply may omit the seat or the expiry time. After a move from P1 to P3 without a
        // playerId in the reply, P3 is stored with the old expiry time.
        const { playerId = targetSeatId, reconnectToken } = reply
        const { reconnectTokenExpiresAt = session.reconnectTokenExpiresAt } = reply
        // Without a new token the stored seat stays as it was, so that the seat and its token are
        // replaced together.
        if (reconnectToken) storeSeat({ ...session, playerId, reconnectToken, reconnectTokenExpiresAt })
      })
    },
    toggleReady() {
      if (!session) return
      const { playerId } = session
      // Set before the reply, so that the press shows at once. A player who is already ready takes
      // it back, which sets this to false.
      setWantsReady(!lobby.isReady)
      readiness.act({
        type: 'SET_READY',
        requestId: newRequestId('ready'),
        roomId,
        playerId,
        ready: !lobby.isReady,
        ...(fillsSeats && { fillsSeats }),
      })
    },
    // Unlike startWithBots, this relies on the lobby's `canStart` alone for whether a start is
    // allowed.
    start() {
      if (!session || !lobby.canStart) return
      const { playerId } = session
      starting.act({ type: 'START_MATCH', requestId: newRequestId('start'), roomId, playerId })
    },
  }
}
