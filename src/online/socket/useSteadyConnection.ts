import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/** The wait while the seat is held: a game server that starts anew is there after seconds, and so is its table. */
const SOON_MS = 2000
const LATER_MS = 12_000
const ATTEMPTS_SOON = 60

/** Chance spreads the attempts, or all pages would come back at once. */
const waitBefore = (attempt: number) => (attempt < ATTEMPTS_SOON ? SOON_MS : LATER_MS) * (0.75 + Math.random() / 2)

/**
 * Pages that hold a seat go on where the socket gives up, and at once when the device is back. They say that it lost its
 * network as soon as the browser does.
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
