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
  const { isConnected, sendQueued } = socket
  const [pending, setPending] = useState<Request | null>(null)
  const pendingReplyRef = useRef<PendingReply | null>(null)
  const onLateReply = useRef(new Map<string, OnLateReply>())

  const release = useCallback((): PendingReply | null => {
    const released = pendingReplyRef.current
    pendingReplyRef.current = null
    clearTimeout(released?.timer)
    setPending(null)
    return released
  }, [])

  const giveUp = useCallback(
    (requestId: string) => {
      if (pendingReplyRef.current?.request.requestId === requestId) release()?.onResult({ kind: 'unanswered' })
    },
    [release],
  )

  const send = useCallback(
    (request: Request, onResult: PendingReply['onResult'], onLate?: OnLateReply) => {
      const { requestId } = request
      release()
      pendingReplyRef.current = { request, onResult, timer: setTimeout(() => giveUp(requestId), REPLY_TIMEOUT_MS) }
      if (onLate) onLateReply.current.set(requestId, onLate)
      setPending(request)
      void sendQueued(request).then((isSent) => isSent || giveUp(requestId))
    },
    [giveUp, release, sendQueued],
  )

  /**
   * Repeats a request with a new access token, because the old one may have expired. Returns false if the request was
   * not sent again.
   */
  async function repeatWithNewToken(pendingReply: PendingReply): Promise<boolean> {
    const { request, isRepeated } = pendingReply
    if (isRepeated || !('accessToken' in request) || !request.accessToken) return false
    pendingReply.isRepeated = true
    const accessToken = await renewToken(getBackendClient().auth, request.accessToken).catch(() => undefined)
    return accessToken !== undefined && sendQueued({ ...request, accessToken })
  }

  useSocketFrames(socket, ({ reply }) => {
    if (!reply) return
    const onLate = onLateReply.current.get(reply.requestId)
    onLateReply.current.delete(reply.requestId)
    const pendingReply = pendingReplyRef.current
    if (pendingReply?.request.requestId !== reply.requestId) {
      if (reply.type === 'OK') onLate?.(reply)
      return
    }
    const { reason, error } = reply
    const onResult = () => {
      if (pendingReplyRef.current !== pendingReply) return
      release()
      pendingReply.onResult(reply.type === 'OK' ? { kind: 'ok', reply } : { kind: 'refused', reason, error })
    }
    if (reason === 'badAccessToken') void repeatWithNewToken(pendingReply).then((isSent) => isSent || onResult())
    else onResult()
  })

  useEffect(() => {
    if (!isConnected && pendingReplyRef.current) giveUp(pendingReplyRef.current.request.requestId)
  }, [isConnected, giveUp])

  useEffect(() => () => clearTimeout(pendingReplyRef.current?.timer), [])

  return {
    pending,
    /** Returns whether a request is pending. Unlike `pending`, it is up to date even before the next render. */
    isWaiting: useCallback(() => pendingReplyRef.current !== null, []),
    send,
    cancel: release as () => void,
  }
}
