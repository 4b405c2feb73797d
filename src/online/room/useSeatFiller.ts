import { useEffect, useRef, useState } from 'react'
import { SEATS } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { useSecondsLeft } from '../../shell/hooks/useSecondsLeft'
import { FRIENDS_PATIENCE_MS, readHostWishes } from './hostWishes'

/**
 * Computer players take the seats that stay empty, where the host wished it: `fill` is called `FRIENDS_PATIENCE_MS` after the
 * last friend came and everybody there was ready. A host who still waits for somebody simply isn't ready yet.
 * Answers the seconds left, for the waiting room to show; null while nothing is counted.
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
