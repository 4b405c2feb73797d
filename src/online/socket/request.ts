import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomReply, ServerError } from '../../engine/wire/serverFrames'
import { getBackendClient } from '../../shell/backend/backend'
import { renewToken } from '../../shell/backend/renewToken'
import { isConnectionUp } from './connectionStatus'
import type { SocketFrame } from './latestFrames'
import { sendQueued } from './socketFrames'
import type { SocketState } from './socketState'

export const REPLY_TIMEOUT_MS = 8000

export type RequestOutcome =
  | { kind: 'ok'; reply: RoomReply }
  | ({ kind: 'refused' } & ServerError)
  /** No reply was received in time, or the connection was lost. The server may have handled the request nevertheless. */
  | { kind: 'unanswered' }

export type RequestOptions = {
  timeoutMs?: number
  /** Called if the server confirms the request after the timeout. */
  onLateReply?: (reply: RoomReply) => void
}

const UNANSWERED: RequestOutcome = { kind: 'unanswered' }

/** Sends a request and resolves to its outcome. Never rejects. */
export function request(
  state: SocketState,
  frame: RoomRequest,
  { timeoutMs = REPLY_TIMEOUT_MS, onLateReply }: RequestOptions = {},
): Promise<RequestOutcome> {
  const replyType = frame.type === 'GET_ICE_SERVERS' ? 'ICE_SERVERS' : 'OK'
  let isPending = true
  let hasNewToken = false

  /**
   * The request may end while the throttle holds it back. Sending it later, on the next connection, could move the
   * player to a table that they no longer want to join.
   */
  const sendIfPending = (sentFrame: RoomRequest) => sendQueued(state, sentFrame, () => isPending)

  return new Promise((resolve) => {
    function finish(outcome: RequestOutcome): void {
      if (!isPending) return
      isPending = false
      clearTimeout(timer)
      unsubscribe()
      const mayReplyLater = outcome === UNANSWERED && onLateReply && isConnectionUp(state.store.read().connection)
      if (!mayReplyLater) state.onFrame.delete(readReply)
      resolve(outcome)
    }

    function checkConnection(): void {
      if (!isConnectionUp(state.store.read().connection)) finish(UNANSWERED)
    }

    function readReply({ reply }: SocketFrame): void {
      if (reply?.requestId !== frame.requestId) return
      if (reply.type === replyType) {
        if (isPending) finish({ kind: 'ok', reply })
        else onLateReply?.(reply)
        state.onFrame.delete(readReply)
      } else if (reply.type === 'ERROR') {
        const { reason, error } = reply
        const refuse = () => finish({ kind: 'refused', reason, error })
        if (reason === 'badAccessToken') void repeatWithNewToken().then((isSent) => isSent || refuse())
        else refuse()
      }
    }

    /** Repeats the request once if its access token has expired. Returns false if it was not sent again. */
    async function repeatWithNewToken(): Promise<boolean> {
      if (hasNewToken || !('accessToken' in frame) || !frame.accessToken) return false
      hasNewToken = true
      const accessToken = await renewToken(getBackendClient().auth, frame.accessToken).catch(() => undefined)
      return accessToken !== undefined && sendIfPending({ ...frame, accessToken })
    }

    const timer = setTimeout(finish, timeoutMs, UNANSWERED)
    const unsubscribe = state.store.subscribe(checkConnection)
    state.onFrame.add(readReply)
    void sendIfPending(frame).then((isSent) => isSent || finish(UNANSWERED))
  })
}
