import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/** While the seat is held, soon: a game server that starts anew is there again after seconds, and so is its table. */
const SOON_MS = 2000
const LATER_MS = 12_000
const ATTEMPTS_SOON = 60

/** Not all pages at once. */
const waitBefore = (attempt: number) => (attempt < ATTEMPTS_SOON ? SOON_MS : LATER_MS) * (0.75 + Math.random() / 2)

/**
 * For pages that hold a seat: where the socket gives up, they go on, and at once when the device is back. That it lost
 * its network they say as soon as the browser does.
 */
export function useSteadyConnection(socket: GameSocket): void {
  const { connection, isConnected, retry, loseNetwork, findNetwork } = socket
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
    const wakeUp = () => document.visibilityState === 'visible' && retry()
    window.addEventListener('online', findNetwork)
    window.addEventListener('offline', loseNetwork)
    document.addEventListener('visibilitychange', wakeUp)
    return () => {
      window.removeEventListener('online', findNetwork)
      window.removeEventListener('offline', loseNetwork)
      document.removeEventListener('visibilitychange', wakeUp)
    }
  }, [retry, loseNetwork, findNetwork])
}
