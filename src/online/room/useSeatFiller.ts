import { useEffect, useRef, useState } from 'react'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { FRIENDS_PATIENCE_MS, readHostWishes } from './hostWishes'

/**
 * Calls `fill` to add bots to the empty seats, if the host has chosen that option. The countdown of
 * `FRIENDS_PATIENCE_MS` starts when the last player has joined and everybody is ready, so a host who waits for a friend
 * simply stays unready. Returns the remaining seconds, or null if no countdown is running.
 */
export function useSeatFiller(table: RoomPublicSnapshot | null, isHost: boolean, fill: () => void): number | null {
  const players = table?.players ?? []
  const isCounting =
    table?.phase === 'LOBBY' &&
    isHost &&
    players.length > 0 &&
    players.length < SEATS.length &&
    players.every(({ ready }) => ready) &&
    readHostWishes(table.roomId).fillsSeats
  const company = isCounting ? players.map(({ playerId }) => playerId).join() : null

  const [deadlineMs, setDeadlineMs] = useState<number | null>(null)
  const latest = useRef(fill)
  latest.current = fill
  useEffect(() => {
    if (company === null) return
    setDeadlineMs(Date.now() + FRIENDS_PATIENCE_MS)
    const timer = setTimeout(() => latest.current(), FRIENDS_PATIENCE_MS)
    return () => {
      clearTimeout(timer)
      setDeadlineMs(null)
    }
  }, [company])
  return useSecondsLeft(deadlineMs)
}
