import { useEffect, useState } from 'react'
import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { authStore } from '../../accounts/session/useAuth'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomPlayer, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { GameSocket } from '../socket/useGameSocket'
import { usePendingRequest } from '../socket/usePendingRequest'
import { isFatalRebindError, isTableGone } from './errorTexts'
import { isMatchRunning } from './isMatchRunning'
import { clearLastPrivateRoom, readLastPrivateRoom } from './privateRoomSession'
import { isTableFull } from './takenSeats'

const POLL_INTERVAL_MS = 6000

export type ReservedTable =
  /** The server has not replied yet. */
  | { kind: 'unknown' }
  /** The seat is lost or the match is over. */
  | { kind: 'none' }
  | { kind: 'waiting'; roomId: string; isFull: boolean }
  | { kind: 'playing'; roomId: string }
  /** The match is over, but another player wants a rematch, which has not started yet. */
  | { kind: 'rematch-vote'; roomId: string }

function toReservedTable(table: RoomPublicSnapshot): ReservedTable {
  const { roomId, phase, players, rematch } = table
  if (phase === 'LOBBY') return { kind: 'waiting', roomId, isFull: isTableFull(table) }
  if (isMatchRunning(table)) return { kind: 'playing', roomId }
  const wantsToPlay = ({ playerId, isBot }: RoomPlayer) =>
    !isBot && rematch?.votes[playerId] === 'confirmed' && !rematch.freeSeats?.includes(playerId)
  return !rematch?.hasBegun && players.some(wantsToPlay) ? { kind: 'rematch-vote', roomId } : { kind: 'none' }
}

type RoomReference = { roomId: string; reconnectToken?: string }

/**
 * Asks the server at regular intervals whether the player still has a seat at the table. Does not move the seat to this
 * page.
 */
export function useReservedSeat(socket: GameSocket, room: RoomReference | null): ReservedTable {
  const { isConnected } = socket
  const { send } = usePendingRequest<RoomRequest<'GET_PUBLIC_STATE'>>(socket)
  const { roomId, reconnectToken } = room ?? {}
  const [result, setResult] = useState<{ roomId?: string; table: ReservedTable }>({ table: { kind: 'unknown' } })

  useEffect(() => {
    if (!isConnected || !roomId) return
    let isGone = false
    const poll = () => {
      if (isGone || document.visibilityState !== 'visible') return
      const accessToken = authStore.getSnapshot().session?.access_token
      const request = { type: 'GET_PUBLIC_STATE', requestId: newRequestId('held'), roomId } as const
      const { guestId } = loadOrCreateGuestIdentity()
      send({ ...request, reconnectToken, accessToken, guestId }, (outcome) => {
        if (outcome.kind === 'unanswered') return
        if (outcome.kind === 'ok') {
          const { publicSnapshot: table } = outcome.reply
          if (table) setResult({ roomId, table: toReservedTable(table) })
          return
        }
        isGone = isTableGone(outcome) || isFatalRebindError(outcome)
        if (!isGone) return
        setResult({ roomId, table: { kind: 'none' } })
        // Forgets the stored seat, unless another page has stored a newer token in the meantime.
        if (reconnectToken && readLastPrivateRoom(roomId)?.reconnectToken === reconnectToken) clearLastPrivateRoom()
      })
    }
    poll()
    const timer = setInterval(poll, POLL_INTERVAL_MS)
    document.addEventListener('visibilitychange', poll)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', poll)
    }
  }, [isConnected, roomId, reconnectToken, send])

  if (!roomId) return { kind: 'none' }
  return result.roomId === roomId ? result.table : { kind: 'unknown' }
}
