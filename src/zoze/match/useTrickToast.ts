import { useEffect, useState } from 'react'
import type { ZozeMatchState } from '../rules/zozeState'
import { ZOZE_PLAYER_NAMES } from './zozeRoster'

const SHOW_MS = 2200

/**
 * Returns the text with the winner of the last trick. It is shown again after each card of the next trick, and
 * disappears after a while without a change.
 */
export function useTrickToast({ completedTricks, players }: ZozeMatchState): string | null {
  const [toldOf, tell] = useState<typeof players | null>(null)
  const last = completedTricks.at(-1)
  useEffect(() => {
    tell(players)
    const timer = setTimeout(() => tell(null), SHOW_MS)
    return () => clearTimeout(timer)
  }, [players])
  return last && toldOf ? `Trick ${last.trickIndex + 1} → ${ZOZE_PLAYER_NAMES[last.winnerSeat]}` : null
}
