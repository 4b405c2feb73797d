import { heartbeatRequestId } from '../../engine/wire/requestIds'
import type { GameLine } from './gameLine'
import { write } from './lineFrames'
import { recycle } from './lineOpening'

const HEARTBEAT_MS = 25_000
/**
 * The connection counts as dead if the server sends nothing for this long after a heartbeat, even if the browser
 * reports it as open.
 */
const SILENCE_MS = 10_000
const LONG_HIDDEN_MS = 10_000

/** Sends a ping, and replaces the socket if the server does not respond in time. */
export function checkLine(line: GameLine, patienceMs = SILENCE_MS): void {
  if (line.socket?.readyState !== WebSocket.OPEN) return
  if (!write(line, { type: 'PING', requestId: heartbeatRequestId('hb') })) {
    recycle(line, 'no-heartbeat')
    return
  }
  // Another ping must not extend the timeout of a pending one.
  const dueMs = performance.now() + patienceMs
  if (dueMs >= line.silentUntilMs) return
  clearTimeout(line.silenceTimer)
  line.silentUntilMs = dueMs
  line.silenceTimer = setTimeout(() => recycle(line, 'no-answer'), patienceMs)
}

/**
 * Checks the connection at regular intervals and whenever the page becomes visible. Returns the function that stops the
 * checks.
 */
export function keepPulse(line: GameLine): () => void {
  let hiddenAtMs: number | null = null
  function handleVisibility(): void {
    if (document.visibilityState === 'hidden') {
      hiddenAtMs = Date.now()
      return
    }
    const hiddenMs = hiddenAtMs === null ? 0 : Date.now() - hiddenAtMs
    hiddenAtMs = null
    if (hiddenMs >= LONG_HIDDEN_MS) recycle(line, 'resume-after-background')
    else checkLine(line)
  }

  const heartbeat = setInterval(() => checkLine(line), HEARTBEAT_MS)
  document.addEventListener('visibilitychange', handleVisibility)
  return () => {
    clearInterval(heartbeat)
    document.removeEventListener('visibilitychange', handleVisibility)
  }
}
