import { useEffect } from 'react'
import { roomPhaseTimer } from '../../engine/view/roomPhaseTimer'
import { isMatchRunning } from '../room/isMatchRunning'
import type { GameSocket } from '../socket/useGameSocket'

const PING_MS = 5000
/** The server sends the next snapshot within this time after a deadline. */
const OVERDUE_MS = 2000
const OVERDUE_PATIENCE_MS = 3000

/** Detects a dead connection within seconds. Browsers take up to a minute, which is longer than a turn. */
export function useLineWatch({ lastPublicSnapshot: table, isConnected, checkLine }: GameSocket): void {
  const isWatching = isConnected && table !== null && isMatchRunning(table)
  const deadlineMs = isWatching ? roomPhaseTimer(table)?.deadlineMs : undefined

  useEffect(() => {
    if (!isWatching) return
    const pings = setInterval(() => checkLine(), PING_MS)
    return () => clearInterval(pings)
  }, [isWatching, checkLine])

  useEffect(() => {
    if (deadlineMs === undefined) return
    const timer = setTimeout(() => checkLine(OVERDUE_PATIENCE_MS), deadlineMs + OVERDUE_MS - Date.now())
    return () => clearTimeout(timer)
  }, [deadlineMs, checkLine])
}
