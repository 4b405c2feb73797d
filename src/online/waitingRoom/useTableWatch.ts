/*
 * Asks the server for the table's public state at once, then every six seconds, and also when the
 * page becomes visible again, as long as the socket is connected. The replies are checked here
 * only for a refusal which means that the table is gone. That refusal is stored and returned to
 * the caller.
 */
import { useEffect, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { ServerRefusal } from '../../engine/wire/serverFrames'
import { isTableGone } from '../room/refusals'
import type { GameSocket } from '../socket/useGameSocket'
import { usePendingRequest } from '../socket/usePendingRequest'

const LOOK_EVERY_MS = 6000
const FRESH_MS = 3000

/**
 * Polls the table's public state, also for players without a seat. Returns the server's error once the table no longer
 * exists, and then stops polling.
 */
export function useTableWatch(socket: GameSocket, roomId: string): ServerRefusal | null {
  const { isConnected } = socket
  const { ask } = usePendingRequest<RoomRequest<'GET_PUBLIC_STATE'>>(socket)
  const [ending, setEnding] = useState<ServerRefusal | null>(null)
  // Storing a refusal turns this false, so the effect's cleanup removes the timer and the
  // listener.
  const isWatching = isConnected && ending === null

  useEffect(() => {
    if (!isWatching) return
    let lookedAtMs = 0
    const look = () => {
      lookedAtMs = Date.now()
      ask({ type: 'GET_PUBLIC_STATE', requestId: newRequestId('wait-sync'), roomId }, (outcome) => {
        if (outcome.kind === 'refused' && isTableGone(outcome)) setEnding(outcome)
      })
    }
    const lookOnReturn = () => {
      // Coming back 2 s after the last request sends nothing; after 3 s or more, it asks at once
      // instead of waiting for the interval.
      if (document.visibilityState === 'visible' && Date.now() - lookedAtMs >= FRESH_MS) look()
    }
    look()
    const timer = setInterval(look, LOOK_EVERY_MS)
    document.addEventListener('visibilitychange', lookOnReturn)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', lookOnReturn)
    }
  }, [isWatching, roomId, ask])

  return ending
}
