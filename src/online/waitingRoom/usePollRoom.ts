/*
 * Asks the server for a room's public state at a fixed interval and when the page becomes visible
 * again, until the server says that the table is gone. The effect owns the timer and the listener,
 * and `isWatching` starts and stops both.
 */
import { useEffect, useState } from 'react'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { ServerError } from '../../engine/wire/serverFrames'
import { isTableGone } from '../room/errorTexts'
import type { GameSocket } from '../socket/useGameSocket'
import { usePendingRequest } from '../socket/usePendingRequest'

const POLL_INTERVAL_MS = 6000
/**
 * Limits the extra poll on return: coming back 2 seconds after the last poll sends nothing, after
 * 4 seconds it polls at once.
 */
const MIN_POLL_INTERVAL_MS = 3000

/**
 * Polls the table's public state, also for players without a seat. Returns the server's error once the table no longer
 * exists, and then stops polling.
 */
export function usePollRoom(socket: GameSocket, roomId: string): ServerError | null {
  const { isConnected } = socket
  const { send } = usePendingRequest<RoomRequest<'GET_PUBLIC_STATE'>>(socket)
  const [ending, setEnding] = useState<ServerError | null>(null)
  // A lost connection ends the effect, and a new connection starts it again with an immediate
  // poll. Setting `ending` stops it too.
  const isWatching = isConnected && ending === null

  useEffect(() => {
    if (!isWatching) return
    let lastPolledAtMs = 0
    const poll = () => {
      lastPolledAtMs = Date.now()
      send({ type: 'GET_PUBLIC_STATE', requestId: newRequestId('wait-sync'), roomId }, (outcome) => {
        // Other refusals and missing replies are ignored here, because the next poll asks again.
        if (outcome.kind === 'refused' && isTableGone(outcome)) setEnding(outcome)
      })
    }
    // Browsers may slow down timers in hidden tabs, so the state can be old on return. The event
    // also fires when the page is hidden, hence the check of visibilityState.
    const pollOnReturn = () => {
      if (document.visibilityState === 'visible' && Date.now() - lastPolledAtMs >= MIN_POLL_INTERVAL_MS) poll()
    }
    poll()
    const timer = setInterval(poll, POLL_INTERVAL_MS)
    document.addEventListener('visibilitychange', pollOnReturn)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', pollOnReturn)
    }
  }, [isWatching, roomId, send])

  return ending
}
