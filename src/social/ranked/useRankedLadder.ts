import { useCallback, useEffect, useState } from 'react'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import { callFailedText } from '../../shell/backend/useBackendCall'
import {
  getActiveRankedSeason,
  getMyRank,
  getRankedLeaderboard,
  type PlayerRank,
  type RankedLeaderboardRow,
  type RankedSeason,
  RankServiceError,
} from './rankedService'

/** Number of rows on the board. */
export const BOARD_SIZE = 100

export type RankedLadder = {
  season: RankedSeason | null
  myRank: PlayerRank | null
  rows: readonly RankedLeaderboardRow[]
  loading: boolean
  error: string | null
  retry: () => void
}

type Answer = Omit<RankedLadder, 'retry'>

const NOTHING: Answer = { season: null, myRank: null, rows: [], loading: true, error: null }

/** Returns the error text for players. Messages of the browser or the backend are too technical. */
function failureText(thrown: unknown): string {
  const isOffline = thrown instanceof RankServiceError && thrown.code === 'network_error'
  return isOffline ? callFailedText('network') : 'Failed to load ranked ladder'
}

/**
 * Loads the season, the player's rank and the board, once the player's identity is known. If one of the three requests
 * fails, only the error is shown.
 */
export function useRankedLadder(isPlayerKnown: boolean): RankedLadder {
  const [ladder, setLadder] = useState(NOTHING)
  const [round, setRound] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt must repeat the request
  useEffect(() => {
    if (!isPlayerKnown) return
    let isOpen = true
    // Keeps the displayed data until new data is loaded.
    setLadder((ladder) => (ladder.error === null ? ladder : NOTHING))
    Promise.all([getActiveRankedSeason(), getMyRank(), getRankedLeaderboard(BOARD_SIZE)])
      .then(([season, myRank, rows]): Answer => ({ season, myRank, rows, loading: false, error: null }))
      .catch((thrown: unknown): Answer => ({ ...NOTHING, loading: false, error: failureText(thrown) }))
      .then((answer) => isOpen && setLadder(answer))
    return () => {
      isOpen = false
    }
  }, [isPlayerKnown, round])

  const retry = useCallback(() => setRound((round) => round + 1), [])
  useAskAgain(ladder.error !== null, retry)
  return { ...ladder, retry }
}
