import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/**
 * The first retries are fast, because a restarted game server is available again within seconds and has saved the
 * table.
 */
const SOON_MS = 2000
const LATER_MS = 12_000
const ATTEMPTS_SOON = 60

/** The delay is random, so that not all pages reconnect at the same time. */
const waitBefore = (attempt: number) => (attempt < ATTEMPTS_SOON ? SOON_MS : LATER_MS) * (0.75 + Math.random() / 2)

/**
 * Keeps reconnecting after the socket itself has given up, for pages that hold a seat. Reacts at once when the browser
 * reports that the network is lost or back.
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
