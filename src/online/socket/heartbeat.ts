import { heartbeatRequestId } from '../../engine/wire/requestIds'
import { write } from './socketFrames'
import { replaceSocket } from './socketOpening'
import type { SocketState } from './socketState'

const HEARTBEAT_MS = 25_000
/**
 * The connection counts as dead if the server sends nothing for this long after a heartbeat, even if the browser
 * reports it as open.
 */
const SERVER_TIMEOUT_MS = 10_000
const LONG_HIDDEN_MS = 10_000

/** Sends a ping, and replaces the socket if the server does not respond in time. */
export function pingServer(state: SocketState, timeoutMs = SERVER_TIMEOUT_MS): void {
  if (state.socket?.readyState !== WebSocket.OPEN) return
  if (!write(state, { type: 'PING', requestId: heartbeatRequestId('hb') })) {
    replaceSocket(state, 'no-heartbeat')
    return
  }
  // Another ping must not extend the timeout of a pending one.
  const timeoutAtMs = performance.now() + timeoutMs
  if (timeoutAtMs >= state.timeoutAtMs) return
  clearTimeout(state.timeoutTimer)
  state.timeoutAtMs = timeoutAtMs
  state.timeoutTimer = setTimeout(() => replaceSocket(state, 'no-answer'), timeoutMs)
}

/**
 * Checks the connection at regular intervals and whenever the page becomes visible. Returns the function that stops the
 * checks.
 */
export function startHeartbeat(state: SocketState): () => void {
  let hiddenAtMs: number | null = null
  function handleVisibility(): void {
    if (document.visibilityState === 'hidden') {
      hiddenAtMs = Date.now()
      return
    }
    const hiddenMs = hiddenAtMs === null ? 0 : Date.now() - hiddenAtMs
    hiddenAtMs = null
    if (hiddenMs >= LONG_HIDDEN_MS) replaceSocket(state, 'resume-after-background')
    else pingServer(state)
  }

  const heartbeat = setInterval(() => pingServer(state), HEARTBEAT_MS)
  document.addEventListener('visibilitychange', handleVisibility)
  return () => {
    clearInterval(heartbeat)
    document.removeEventListener('visibilitychange', handleVisibility)
  }
}
