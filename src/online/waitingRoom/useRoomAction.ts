import { useRef, useState } from 'react'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { roomErrorMessage, SERVER_UNAVAILABLE } from '../room/errorTexts'
import type { GameSocket } from '../socket/useGameSocket'

type RoomActionType = 'SELECT_SEAT' | 'SET_READY' | 'START_MATCH' | 'START_MATCH_WITH_BOTS'

/**
 * The error texts of each request. `errorText` is used if the server's error has no text. `tap` names the button that
 * the player should tap again after a timeout.
 */
const ERROR_TEXTS: Readonly<Record<RoomActionType, { errorText: string; tap: string }>> = {
  SELECT_SEAT: { errorText: 'Could not change seats.', tap: 'the seat' },
  SET_READY: { errorText: 'Could not update ready state.', tap: 'Ready' },
  START_MATCH: { errorText: 'Could not start the match.', tap: 'Start' },
  START_MATCH_WITH_BOTS: { errorText: 'Could not start with bots.', tap: 'Start with bots' },
}

/** Sends requests of a seated player, one at a time, and provides the error text if a request fails. */
export function useRoomAction<Request extends RoomRequest<RoomActionType>>(socket: GameSocket) {
  const { isConnected, request, gameConnection } = socket
  const [pending, setPending] = useState<Request | null>(null)
  /** Up to date even before the next render, so that a double tap sends one request. */
  const isPending = useRef(false)
  const [error, setError] = useState<string | null>(null)

  async function act(frame: Request, onDone: (reply: RoomReply) => void = () => {}): Promise<void> {
    if (isPending.current) return
    if (!isConnected) {
      setError(SERVER_UNAVAILABLE)
      return
    }
    const handleSuccess = (reply: RoomReply) => {
      setError(null)
      onDone(reply)
    }
    setError(null)
    setPending(frame)
    isPending.current = true
    // If a successful reply arrives after the timeout, the request has worked after all, and the error is removed.
    const outcome = await request(frame, { onLateReply: handleSuccess })
    isPending.current = false
    setPending(null)
    const { errorText, tap } = ERROR_TEXTS[frame.type]
    if (outcome.kind === 'ok') handleSuccess(outcome.reply)
    else if (outcome.kind === 'refused') setError(roomErrorMessage(outcome, errorText))
    else if (gameConnection.isConnected()) setError(`We didn't hear back from the server — please tap ${tap} again.`)
    else setError(SERVER_UNAVAILABLE)
  }

  return {
    pending,
    // Once the connection is back, the room shows whether the request has worked.
    error: isConnected && error === SERVER_UNAVAILABLE ? null : error,
    setError,
    act: (frame: Request, onDone?: (reply: RoomReply) => void) => void act(frame, onDone),
  }
}
