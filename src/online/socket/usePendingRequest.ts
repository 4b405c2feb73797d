import { useCallback, useEffect, useRef, useState } from 'react'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply, ServerError } from '../../engine/wire/serverFrames'
import { getBackendClient } from '../../shell/backend/backend'
import { renewToken } from '../../shell/backend/renewToken'
import { type GameSocket, useSocketFrames } from './useGameSocket'

export const REPLY_TIMEOUT_MS = 8000

export type RequestOutcome =
  | { kind: 'ok'; reply: RoomReply }
  | ({ kind: 'refused' } & ServerError)
  /** No reply was received in time, or the connection was lost. */
  | { kind: 'unanswered' }

type PendingReply = {
  request: RoomRequest
  onResult: (outcome: RequestOutcome) => void
  timer: ReturnType<typeof setTimeout>
  isRepeated?: boolean
}
type OnLateReply = (reply: RoomReply) => void

/**
 * Sends one request at a time and waits for its reply. `pending` is the current request, for showing progress.
 * `onResult` is called exactly once, unless the request is cancelled or replaced by another one. `onLate` is called if
 * a successful reply is received after the request has ended.
 */
export function usePendingRequest<Request extends RoomRequest = RoomRequest>(socket: GameSocket) {
  const { isConnected, sendInTurn } = socket
  const [pending, setPending] = useState<Request | null>(null)
  const current = useRef<PendingReply | null>(null)
  const onLateReply = useRef(new Map<string, OnLateReply>())

  const release = useCallback((): PendingReply | null => {
    const released = current.current
    current.current = null
    clearTimeout(released?.timer)
    setPending(null)
    return released
  }, [])

  const giveUp = useCallback(
    (requestId: string) => {
      if (current.current?.request.requestId === requestId) release()?.onResult({ kind: 'unanswered' })
    },
    [release],
  )

  const send = useCallback(
    (request: Request, onResult: PendingReply['onResult'], onLate?: OnLateReply) => {
      const { requestId } = request
      release()
      current.current = { request, onResult, timer: setTimeout(() => giveUp(requestId), REPLY_TIMEOUT_MS) }
      if (onLate) onLateReply.current.set(requestId, onLate)
      setPending(request)
      void sendInTurn(request).then((isSent) => isSent || giveUp(requestId))
    },
    [giveUp, release, sendInTurn],
  )

  /**
   * Repeats a request with a new access token, because the old one may have expired. Returns false if the request was
   * not sent again.
   */
  async function repeatWithNewToken(errorText: PendingReply): Promise<boolean> {
    const { request, isRepeated } = errorText
    if (isRepeated || !('accessToken' in request) || !request.accessToken) return false
    errorText.isRepeated = true
    const accessToken = await renewToken(getBackendClient().auth, request.accessToken).catch(() => undefined)
    return accessToken !== undefined && sendInTurn({ ...request, accessToken })
  }

  useSocketFrames(socket, ({ reply }) => {
    if (!reply) return
    const undo = onLateReply.current.get(reply.requestId)
    onLateReply.current.delete(reply.requestId)
    const answered = current.current
    if (answered?.request.requestId !== reply.requestId) {
      if (reply.type === 'OK') undo?.(reply)
      return
    }
    const { reason, error } = reply
    const onResult = () => {
      if (current.current !== answered) return
      release()
      answered.onResult(reply.type === 'OK' ? { kind: 'ok', reply } : { kind: 'refused', reason, error })
    }
    if (reason === 'badAccessToken') void repeatWithNewToken(answered).then((isSent) => isSent || onResult())
    else onResult()
  })

  useEffect(() => {
    if (!isConnected && current.current) giveUp(current.current.request.requestId)
  }, [isConnected, giveUp])

  useEffect(() => () => clearTimeout(current.current?.timer), [])

  return {
    pending,
    /** The current value for event handlers that run before the next render. */
    isWaiting: useCallback(() => current.current !== null, []),
    send,
    cancel: release as () => void,
  }
}
