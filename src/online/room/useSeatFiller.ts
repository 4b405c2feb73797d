import { useEffect, useRef, useState } from 'react'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { FILL_WITH_BOTS_AFTER_MS, readHostPreferences } from './hostPreferences'

/**
 * If the host wants bots on the empty seats, calls `fill` after a countdown. The countdown starts when all players at
 * the table are ready. Returns the remaining seconds, or null if no countdown is running. A rematch has no countdown,
 * because it starts automatically.
 */
export function useSeatFiller(table: RoomPublicSnapshot | null, isHost: boolean, fill: () => void): number | null {
  const players = table?.players ?? []
  const isCounting =
    table?.phase === 'LOBBY' &&
    isHost &&
    !table.awaits &&
    players.length > 0 &&
    players.length < SEATS.length &&
    players.every(({ ready }) => ready) &&
    readHostPreferences(table.roomId).fillsSeats
  const seatedPlayerIds = isCounting ? players.map(({ playerId }) => playerId).join() : null

  const [deadlineMs, setDeadlineMs] = useState<number | null>(null)
  const latest = useRef(fill)
  latest.current = fill
  useEffect(() => {
    if (seatedPlayerIds === null) return
    setDeadlineMs(Date.now() + FILL_WITH_BOTS_AFTER_MS)
    const timer = setTimeout(() => latest.current(), FILL_WITH_BOTS_AFTER_MS)
    return () => {
      clearTimeout(timer)
      setDeadlineMs(null)
    }
  }, [seatedPlayerIds])
  return useSecondsLeft(deadlineMs)
}
