import { useEffect, useState } from 'react'
import {
  getActiveRankedSeason,
  getMyRank,
  getRankedLeaderboard,
  type PlayerRank,
  type RankedLeaderboardRow,
  type RankedSeason,
} from './rankedService'

export type RankedLadder = {
  season: RankedSeason | null
  myRank: PlayerRank | null
  rows: readonly RankedLeaderboardRow[]
  loading: boolean
  error: string | null
}

const NOTHING: RankedLadder = { season: null, myRank: null, rows: [], loading: true, error: null }

/** Season, standing and board are read together, as soon as it is known who asks: all of them or none. */
export function useRankedLadder(isPlayerKnown: boolean): RankedLadder {
  const [ladder, setLadder] = useState(NOTHING)

  useEffect(() => {
    if (!isPlayerKnown) return
    let isOpen = true
    Promise.all([getActiveRankedSeason(), getMyRank(), getRankedLeaderboard(100)])
      .then(([season, myRank, rows]): RankedLadder => ({ season, myRank, rows, loading: false, error: null }))
      .catch((thrown: unknown): RankedLadder => {
        const error = (thrown instanceof Error && thrown.message) || 'Failed to load ranked ladder'
        return { ...NOTHING, loading: false, error }
      })
      .then((answer) => isOpen && setLadder(answer))
    return () => {
      isOpen = false
    }
  }, [isPlayerKnown])

  return ladder
}
