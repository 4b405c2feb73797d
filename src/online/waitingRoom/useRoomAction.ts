import { useCallback, useState } from 'react'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply } from '../../engine/wire/serverFrames'
import { roomErrorMessage, SERVER_UNAVAILABLE } from '../room/errorTexts'
import type { GameSocket } from '../socket/useGameSocket'
import { usePendingRequest } from '../socket/usePendingRequest'

type RoomActionType = 'SELECT_SEAT' | 'SET_READY' | 'START_MATCH' | 'START_MATCH_WITH_BOTS' | 'LEAVE_ROOM'

/**
 * The error texts of each request. `errorText` is used if the server's error has no text. `tap` names the button that
 * the player should tap again after a timeout.
 */
const ERROR_TEXTS: Readonly<Record<RoomActionType, { errorText: string; tap: string }>> = {
  SELECT_SEAT: { errorText: 'Could not change seats.', tap: 'the seat' },
  SET_READY: { errorText: 'Could not update ready state.', tap: 'Ready' },
  START_MATCH: { errorText: 'Could not start the match.', tap: 'Start' },
  START_MATCH_WITH_BOTS: { errorText: 'Could not start with bots.', tap: 'Start with bots' },
  LEAVE_ROOM: { errorText: 'Could not leave the room.', tap: 'Leave' },
}

/** Sends requests of a seated player, one at a time, and provides the error text if a request fails. */
export function useRoomAction<Request extends RoomRequest<RoomActionType>>(socket: GameSocket) {
  const { isConnected } = socket
  const { pending, isWaiting, send } = usePendingRequest<Request>(socket)
  const [error, setError] = useState<string | null>(null)

  const act = useCallback(
    (request: Request, onDone: (reply: RoomReply) => void = () => {}) => {
      if (isWaiting()) return
      if (!isConnected) {
        setError(SERVER_UNAVAILABLE)
        return
      }
      setError(null)
      const handleSuccess = (reply: RoomReply) => {
        setError(null)
        onDone(reply)
      }
      const { errorText, tap } = ERROR_TEXTS[request.type]
      send(
        request,
        (outcome) => {
          if (outcome.kind === 'ok') handleSuccess(outcome.reply)
          else if (outcome.kind === 'refused') setError(roomErrorMessage(outcome, errorText))
          else setError(`We didn't hear back from the server — please tap ${tap} again.`)
        },
        // Called if a successful reply arrives after the timeout. The request has worked after all, so the error is
        // removed.
        handleSuccess,
      )
    },
    [send, isConnected, isWaiting],
  )

  // Once the connection is back, the player can simply try again.
  return { pending, error: isConnected && error === SERVER_UNAVAILABLE ? null : error, setError, act }
}
