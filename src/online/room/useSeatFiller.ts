import { useEffect, useRef, useState } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { usePageVisible } from '../../shell/hooks/usePageVisible'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { FILL_WITH_BOTS_AFTER_MS, readHostPreferences } from './hostPreferences'
import { isTableFull, takenSeats } from './takenSeats'

/**
 * If the host wants bots on the empty seats, calls `fill` after a countdown. The countdown starts when all players at
 * the table are ready. It starts again when the host returns to this page, because the host may have been looking for
 * friends in a messenger. Returns the remaining seconds, or null if no countdown is running. A rematch has no countdown,
 * because it starts automatically.
 *
 * @param canFill True if this page belongs to the host and is connected.
 */
export function useSeatFiller(table: RoomPublicSnapshot | null, canFill: boolean, fill: () => void): number | null {
  const isPageVisible = usePageVisible()
  const players = table ? takenSeats(table) : []
  const isCounting =
    table?.phase === 'LOBBY' &&
    canFill &&
    isPageVisible &&
    !table.awaits &&
    players.length > 0 &&
    !isTableFull(table) &&
    players.every(({ ready }) => ready) &&
    readHostPreferences(table.roomId).fillsSeats
  const seatedPlayerIds = isCounting ? players.map(({ playerId }) => playerId).join() : null

  const [deadlineMs, setDeadlineMs] = useState<number | null>(null)
  const latest = useRef(fill)
  latest.current = fill
  useEffect(() => {
    if (seatedPlayerIds === null) return
    setDeadlineMs(Date.now() + FILL_WITH_BOTS_AFTER_MS)
    // Repeated, because the request may fail.
    const timer = setInterval(() => latest.current(), FILL_WITH_BOTS_AFTER_MS)
    return () => {
      clearInterval(timer)
      setDeadlineMs(null)
    }
  }, [seatedPlayerIds])
  return useSecondsLeft(deadlineMs)
}
