import { useEffect, useState } from 'react'
import type { TableTrickWinner } from '../../engine/view/tableView'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

/** The time for which the last card is visible before the trick is collected. */
const TRICK_DISPLAY_MS = 480

function winnerOfFinishedTrick(table: RoomPublicSnapshot): TableTrickWinner | null {
  const { phase, trickClearDeadlineMs, currentTrick, completedTricks = [] } = table
  const lastTrick = completedTricks.at(-1)
  const isDecided = completedTricks.length === currentTrick?.trickNumber
  if (phase !== 'PLAYING' || !trickClearDeadlineMs || !lastTrick || !isDecided) return null
  return { id: lastTrick.winner, trickNumber: completedTricks.length }
}

/**
 * Returns the table to render, and the winner of a finished trick. The trick counts as unfinished until its last card
 * has been visible for a moment.
 */
export function useTrickWinner(table: RoomPublicSnapshot) {
  const winner = winnerOfFinishedTrick(table)
  const trick = winner && `${table.handNumber} ${winner.trickNumber}`
  const [shown, setShown] = useState<string | null>(null)
  useEffect(() => {
    const timer = setTimeout(() => setShown(trick), trick ? TRICK_DISPLAY_MS : 0)
    return () => clearTimeout(timer)
  }, [trick])
  const isSeen = shown === trick
  return {
    trickWinner: isSeen ? winner : null,
    table: isSeen || !winner ? table : { ...table, completedTricks: table.completedTricks?.slice(0, -1) },
  }
}
