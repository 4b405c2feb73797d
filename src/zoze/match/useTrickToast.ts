import { useEffect, useState } from 'react'
import type { ZozeMatchState } from '../rules/zozeState'
import { ZOZE_PLAYER_NAMES } from './zozeRoster'

const TOAST_MS = 2200

/** Returns a text that names the winner of the last completed trick; null if no card has been played for `TOAST_MS`. */
export function useTrickToast({ completedTricks, players }: ZozeMatchState): string | null {
  const [shownPlayers, setShownPlayers] = useState<typeof players | null>(null)
  const lastTrick = completedTricks.at(-1)
  useEffect(() => {
    setShownPlayers(players)
    const timer = setTimeout(() => setShownPlayers(null), TOAST_MS)
    return () => clearTimeout(timer)
  }, [players])
  return lastTrick && shownPlayers
    ? `Trick ${lastTrick.trickIndex + 1} → ${ZOZE_PLAYER_NAMES[lastTrick.winnerSeat]}`
    : null
}
