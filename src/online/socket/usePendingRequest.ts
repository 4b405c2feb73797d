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
  /** No reply in time, or none can come because the line is down. */
  | { kind: 'unanswered' }

type Held = {
  request: RoomRequest
  settle: (outcome: RequestOutcome) => void
  timer: ReturnType<typeof setTimeout>
  isRepeated?: boolean
}
type Late = (reply: RoomReply) => void

/**
 * One request of a kind that waits for its reply. `pending` is the request itself, for the page to show what is under
 * way. It always ends: `settle` is called exactly once, unless the request is cancelled or another takes its place.
 * `late` hears an OK that comes after that, for what has to be undone.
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

  /** The access token that the server refuses may merely have expired. False when there is no other. */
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
    /** The same at this very moment, for taps that come before the page has drawn the last one. */
    isWaiting: useCallback(() => held.current !== null, []),
    ask,
    cancel: release as () => void,
  }
}
