import { useCallback, useEffect, useState } from 'react'
import { currentIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { submitPendingClaims } from '../../economy/rewards/matchRewardClaims'
import { callFailedText } from '../../shell/backend/useBackendCall'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { withTimeout } from '../../shell/backend/withTimeout'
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

/** How long the ladder waits for results of matches that the server does not know yet. */
const RESULTS_TIMEOUT_MS = 3000

const submitResults = async () => {
  const userId = signedInUserId(currentIdentity())
  if (userId) await submitPendingClaims(userId)
}

async function loadLadder(): Promise<LadderData> {
  try {
    const requests = [getActiveRankedSeason(), getMyRank(), getRankedLeaderboard(BOARD_SIZE)] as const
    const [season, myRank, rows] = await Promise.all(requests)
    return { season, myRank, rows, loading: false, error: null }
  } catch (thrown) {
    return { ...NO_LADDER, loading: false, error: failureText(thrown) }
  }
}

/**
 * Loads the season, the player's rank and the best players, once the player's identity is known, and again when the
 * player returns to the page. The results of the last matches are sent first, so that the ladder contains them. If one
 * of the three requests fails, only the error is shown.
 */
export function useRankedLadder(isPlayerKnown: boolean): RankedLadder {
  const [ladder, setLadder] = useState(NO_LADDER)
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt must repeat the request
  useEffect(() => {
    if (!isPlayerKnown) return
    let isOpen = true
    async function update() {
      const result = await loadLadder()
      // The displayed data stays visible if it cannot be updated.
      if (isOpen) setLadder((ladder) => (result.error === null || ladder.loading ? result : ladder))
    }
    async function updateWithLastMatches() {
      const results = submitResults()
      const areLate = await withTimeout(RESULTS_TIMEOUT_MS, results).then(
        () => false,
        () => true,
      )
      await update()
      if (!areLate) return
      await results
      if (isOpen) await update()
    }
    // After an error, the loading state is shown.
    setLadder((ladder) => (ladder.error === null ? ladder : NO_LADDER))
    void updateWithLastMatches()
    return () => {
      isOpen = false
    }
  }, [isPlayerKnown, attempt])

  const retry = useCallback(() => setAttempt((round) => round + 1), [])
  useRetryOnReconnect(isPlayerKnown, retry)
  return { ...ladder, retry }
}
