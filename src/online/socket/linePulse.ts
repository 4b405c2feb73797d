import { heartbeatRequestId } from '../../engine/wire/requestIds'
import type { GameLine } from './gameLine'
import { write } from './lineFrames'
import { recycle } from './lineOpening'

const HEARTBEAT_MS = 25_000
/** A line that says nothing for so long after a heartbeat is dead, whatever the browser believes. */
const SILENCE_MS = 10_000
const LONG_HIDDEN_MS = 10_000

/** Asks the server for a sign of life; without one in time the line is renewed. */
export function checkLine(line: GameLine, patienceMs = SILENCE_MS): void {
  if (line.socket?.readyState !== WebSocket.OPEN) return
  if (!write(line, { type: 'PING', requestId: heartbeatRequestId('hb') })) {
    recycle(line, 'no-heartbeat')
    return
  }
  // A question that is still open keeps its time, however often it is repeated.
  const dueMs = performance.now() + patienceMs
  if (dueMs >= line.silentUntilMs) return
  clearTimeout(line.silenceTimer)
  line.silentUntilMs = dueMs
  line.silenceTimer = setTimeout(() => recycle(line, 'no-answer'), patienceMs)
}

/** Checks the line from time to time, and whenever the player comes back to the page. The answer ends it. */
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
