import { useEffect } from 'react'
import { roomPhaseTimer } from '../../engine/view/roomPhaseTimer'
import { isMatchRunning } from '../room/isMatchRunning'
import type { GameSocket } from '../socket/useGameSocket'

const PING_MS = 5000
/** If no new snapshot is received for this long after a deadline in the match, a ping checks the connection. */
const OVERDUE_MS = 2000
const OVERDUE_PING_TIMEOUT_MS = 3000

/** Detects a dead connection within seconds. Browsers take up to a minute, which is longer than a turn. */
export function useDeadConnectionCheck({ lastPublicSnapshot: table, isConnected, pingServer }: GameSocket): void {
  const isWatching = isConnected && table !== null && isMatchRunning(table)
  const deadlineMs = isWatching ? roomPhaseTimer(table)?.deadlineMs : undefined

  useEffect(() => {
    if (!isWatching) return
    const pings = setInterval(() => pingServer(), PING_MS)
    return () => clearInterval(pings)
  }, [isWatching, pingServer])

  useEffect(() => {
    if (deadlineMs === undefined) return
    const timer = setTimeout(() => pingServer(OVERDUE_PING_TIMEOUT_MS), deadlineMs + OVERDUE_MS - Date.now())
    return () => clearTimeout(timer)
  }, [deadlineMs, pingServer])
}
