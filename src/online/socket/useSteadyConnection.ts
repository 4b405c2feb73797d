import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/** While the seat is held, soon: a game server that starts anew is there again after seconds, and so is its table. */
const SOON_MS = 2000
const LATER_MS = 12_000
const ATTEMPTS_SOON = 60

/** Not all pages at once. */
const waitBefore = (attempt: number) => (attempt < ATTEMPTS_SOON ? SOON_MS : LATER_MS) * (0.75 + Math.random() / 2)

/** For pages that hold a seat: where the socket gives up, they go on, and at once when the device is back. */
export function useSteadyConnection({ connection, isConnected, retry, checkLine }: GameSocket): void {
  const failures = useRef(0)
  const isLost = isConnectionLost(connection)

  useEffect(() => {
    if (isConnected) failures.current = 0
    if (!isLost) return
    const timer = setTimeout(() => {
      failures.current += 1
      retry()
    }, waitBefore(failures.current))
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
