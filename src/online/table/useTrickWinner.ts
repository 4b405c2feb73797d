import { useEffect, useState } from 'react'
import type { TableTrickWinner } from '../../engine/view/tableView'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** The last card lies a moment before its trick is collected. */
const TRICK_LOOK_MS = 480

function wonTrick(table: RoomPublicSnapshot): TableTrickWinner | null {
  const { phase, trickClearDeadlineMs, currentTrick, completedTricks = [] } = table
  const last = completedTricks.at(-1)
  const isDecided = completedTricks.length === currentTrick?.trickNumber
  if (phase !== 'PLAYING' || !trickClearDeadlineMs || !last || !isDecided) return null
  return { id: last.winner, trickNumber: completedTricks.length }
}

/**
 * Who takes the finished trick that lies on the table, and the table beside it, as a match on the device tells them, too:
 * nobody has won the trick before its last card was seen.
 */
export function useTrickWinner(table: RoomPublicSnapshot) {
  const winner = wonTrick(table)
  const trick = winner && `${table.handNumber} ${winner.trickNumber}`
  const [shown, setShown] = useState<string | null>(null)
  useEffect(() => {
    const timer = setTimeout(() => setShown(trick), trick ? TRICK_LOOK_MS : 0)
    return () => clearTimeout(timer)
  }, [trick])
  const isSeen = shown === trick
  return {
    trickWinner: isSeen ? winner : null,
    table: isSeen || !winner ? table : { ...table, completedTricks: table.completedTricks?.slice(0, -1) },
  }
}
