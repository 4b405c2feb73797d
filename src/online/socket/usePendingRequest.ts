import { useCallback, useEffect, useRef, useState } from 'react'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply, ServerRefusal } from '../../engine/wire/serverFrames'
import { getBackendClient } from '../../shell/backend/backend'
import { renewToken } from '../../shell/backend/renewToken'
import { type GameSocket, useSocketFrames } from './useGameSocket'

export const REPLY_PATIENCE_MS = 8000

export type RequestOutcome =
  | { kind: 'ok'; reply: RoomReply }
  | ({ kind: 'refused' } & ServerRefusal)
  /** No reply was received in time, or the connection was lost. */
  | { kind: 'unanswered' }

type Held = {
  request: RoomRequest
  settle: (outcome: RequestOutcome) => void
  timer: ReturnType<typeof setTimeout>
  isRepeated?: boolean
}
type Late = (reply: RoomReply) => void

/**
 * Sends one request at a time and waits for its reply. `pending` is the current request, for showing progress.
 * `onResult` is called exactly once, unless the request is cancelled or replaced by another one. `onLateReply` is
 * called if a successful reply follows after that, to undo its effect.
 */
export function usePendingRequest<Request extends RoomRequest = RoomRequest>(socket: GameSocket) {
  const { isConnected, sendInTurn } = socket
  const [pending, setPending] = useState<Request | null>(null)
  const held = useRef<Held | null>(null)
  const late = useRef(new Map<string, Late>())

  const release = useCallback((): Held | null => {
    const released = held.current
    held.current = null
    clearTimeout(released?.timer)
    setPending(null)
    return released
  }, [])

  const giveUp = useCallback(
    (requestId: string) => {
      if (held.current?.request.requestId === requestId) release()?.settle({ kind: 'unanswered' })
    },
    [release],
  )

  const ask = useCallback(
    (request: Request, settle: Held['settle'], onLate?: Late) => {
      const { requestId } = request
      release()
      held.current = { request, settle, timer: setTimeout(() => giveUp(requestId), REPLY_PATIENCE_MS) }
      if (onLate) late.current.set(requestId, onLate)
      setPending(request)
      void sendInTurn(request).then((isSent) => isSent || giveUp(requestId))
    },
    [giveUp, release, sendInTurn],
  )

  /**
   * The access token may have expired, so the request is repeated with a new one. Returns false if there is no new
   * token.
   */
  async function repeatWithNewToken(refused: Held): Promise<boolean> {
    const { request, isRepeated } = refused
    if (isRepeated || !('accessToken' in request) || !request.accessToken) return false
    refused.isRepeated = true
    const accessToken = await renewToken(getBackendClient().auth, request.accessToken).catch(() => undefined)
    return accessToken !== undefined && sendInTurn({ ...request, accessToken })
  }

  useSocketFrames(socket, ({ reply }) => {
    if (!reply) return
    const undo = late.current.get(reply.requestId)
    late.current.delete(reply.requestId)
    const answered = held.current
    if (answered?.request.requestId !== reply.requestId) {
      if (reply.type === 'OK') undo?.(reply)
      return
    }
    const { reason, error } = reply
    const settle = () => {
      if (held.current !== answered) return
      release()
      answered.settle(reply.type === 'OK' ? { kind: 'ok', reply } : { kind: 'refused', reason, error })
    }
    if (reason === 'badAccessToken') void repeatWithNewToken(answered).then((isSent) => isSent || settle())
    else settle()
  })

  useEffect(() => {
    if (!isConnected && held.current) giveUp(held.current.request.requestId)
  }, [isConnected, giveUp])

  useEffect(() => () => clearTimeout(held.current?.timer), [])

  return {
    pending,
    /** The current value for event handlers that run before the next render. */
    isWaiting: useCallback(() => held.current !== null, []),
    ask,
    cancel: release as () => void,
  }
}
