import { useEffect, useRef } from 'react'
import { isConnectionLost } from './connectionStatus'
import type { GameSocket } from './useGameSocket'

/**
 * The first retries are fast, because a restarted game server is available again within seconds and has saved the
 * table.
 */
const FAST_RETRY_MS = 2000
const SLOW_RETRY_MS = 12_000
const FAST_RETRIES = 60

/** The delay is random, so that not all pages reconnect at the same time. */
const retryDelay = (attempt: number) =>
  (attempt < FAST_RETRIES ? FAST_RETRY_MS : SLOW_RETRY_MS) * (0.75 + Math.random() / 2)

/**
 * Keeps reconnecting after the socket itself has given up, for pages that hold a seat. Reacts at once when the browser
 * reports that the network is lost or back.
 */
export function useAutoReconnect(socket: GameSocket): void {
  const { connection, isConnected, retry, handleOffline, handleOnline } = socket
  const failures = useRef(0)
  const isLost = isConnectionLost(connection)

  useEffect(() => {
    if (isConnected) failures.current = 0
    if (!isLost) return
    const timer = setTimeout(() => {
      failures.current += 1
      retry()
    }, retryDelay(failures.current))
    return () => clearTimeout(timer)
  }, [isConnected, isLost, retry])

  useEffect(() => {
    const wakeUp = () => document.visibilityState === 'visible' && retry()
    window.addEventListener('online', handleOnline)
    window.addEventListener('offline', handleOffline)
    document.addEventListener('visibilitychange', wakeUp)
    return () => {
      window.removeEventListener('online', handleOnline)
      window.removeEventListener('offline', handleOffline)
      document.removeEventListener('visibilitychange', wakeUp)
    }
  }, [retry, handleOffline, handleOnline])
}
