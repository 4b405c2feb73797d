import { useCallback, useEffect, useRef, useState } from 'react'

/** The delays between attempts to reconnect. The last delay repeats. */
const RECONNECT_BACKOFF_MS = [2000, 3000, 5000, 8000, 12_000] as const
const delayOfAttempt = (attempt: number) => RECONNECT_BACKOFF_MS[Math.min(attempt, RECONNECT_BACKOFF_MS.length - 1)]

/** Retries after increasing delays. The countdown uses animation frames, so it pauses while the page is hidden. */
export function useReconnectCountdown(isRunning: boolean, retry: () => void) {
  const [attempt, setAttempt] = useState(0)
  const [remainingMs, setRemainingMs] = useState<number>(delayOfAttempt(0))
  const latest = useRef(retry)
  latest.current = retry
  const delayMs = delayOfAttempt(attempt)

  const tryNow = useCallback(() => {
    setAttempt((count) => count + 1)
    latest.current()
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: every attempt restarts the countdown, even if `delayMs` is the same
  useEffect(() => {
    if (!isRunning) return
    const startedAt = performance.now()
    setRemainingMs(delayMs)
    let frame = requestAnimationFrame(function count() {
      const remainingMs = Math.max(0, delayMs - (performance.now() - startedAt))
      setRemainingMs(remainingMs)
      if (remainingMs > 0) frame = requestAnimationFrame(count)
      else tryNow()
    })
    return () => cancelAnimationFrame(frame)
  }, [isRunning, attempt, delayMs, tryNow])

  return { tryNow, progress: 1 - remainingMs / delayMs, secondsLeft: Math.ceil(remainingMs / 1000) }
}
