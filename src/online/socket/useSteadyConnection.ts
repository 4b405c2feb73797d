import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/** The waits between attempts; the last one repeats. */
export const RECONNECT_BACKOFF_MS = [2000, 3000, 5000, 8000, 12_000] as const

/** For pages that hold a seat: where the socket gives up, they go on, and at once when the device is back. */
export function useSteadyConnection({ connection, isConnected, retry, checkLine }: GameSocket): void {
  const failures = useRef(0)
  const isLost = isConnectionLost(connection)

  useEffect(() => {
    if (isConnected) failures.current = 0
    if (!isLost) return
    const wait = RECONNECT_BACKOFF_MS[Math.min(failures.current, RECONNECT_BACKOFF_MS.length - 1)]
    const timer = setTimeout(() => {
      failures.current += 1
      retry()
    }, wait)
    return () => clearTimeout(timer)
  }, [isConnected, isLost, retry])

  useEffect(() => {
    const check = () => checkLine()
    const comeBack = () => {
      retry()
      // A line that was up before the device lost its network may be dead without knowing it.
      check()
    }
    const wakeUp = () => document.visibilityState === 'visible' && retry()
    window.addEventListener('online', comeBack)
    window.addEventListener('offline', check)
    document.addEventListener('visibilitychange', wakeUp)
    return () => {
      window.removeEventListener('online', comeBack)
      window.removeEventListener('offline', check)
      document.removeEventListener('visibilitychange', wakeUp)
    }
  }, [retry, checkLine])
}
