import { useCallback, useEffect, useState } from 'react'
import { callFailedText } from '../../shell/backend/useBackendCall'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import {
  getActiveRankedSeason,
  getMyRank,
  getRankedLeaderboard,
  type PlayerRank,
  type RankedLeaderboardRow,
  type RankedSeason,
  RankServiceError,
} from './rankedService'

/** Maximum number of players in the ranking list. */
export const BOARD_SIZE = 100

export type RankedLadder = {
  season: RankedSeason | null
  myRank: PlayerRank | null
  rows: readonly RankedLeaderboardRow[]
  loading: boolean
  error: string | null
  retry: () => void
}

type LadderData = Omit<RankedLadder, 'retry'>

const NO_LADDER: LadderData = { season: null, myRank: null, rows: [], loading: true, error: null }

/** Returns the error text for players. Messages of the browser or the backend are too technical. */
function failureText(thrown: unknown): string {
  const isOffline = thrown instanceof RankServiceError && thrown.code === 'network_error'
  return isOffline ? callFailedText('network') : 'Failed to load ranked ladder'
}

/**
 * Loads the season, the player's rank and the best players, once the player's identity is known. If one of the three
 * requests fails, only the error is shown.
 */
export function useRankedLadder(isPlayerKnown: boolean): RankedLadder {
  const [ladder, setLadder] = useState(NO_LADDER)
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt must repeat the request
  useEffect(() => {
    if (!isPlayerKnown) return
    let isOpen = true
    // The displayed data stays visible until new data is loaded. After an error, the loading state is shown instead.
    setLadder((ladder) => (ladder.error === null ? ladder : NO_LADDER))
    Promise.all([getActiveRankedSeason(), getMyRank(), getRankedLeaderboard(BOARD_SIZE)])
      .then(([season, myRank, rows]): LadderData => ({ season, myRank, rows, loading: false, error: null }))
      .catch((thrown: unknown): LadderData => ({ ...NO_LADDER, loading: false, error: failureText(thrown) }))
      .then((result) => isOpen && setLadder(result))
    return () => {
      isOpen = false
    }
  }, [isPlayerKnown, attempt])

  const retry = useCallback(() => setAttempt((round) => round + 1), [])
  useRetryOnReconnect(ladder.error !== null, retry)
  return { ...ladder, retry }
}
