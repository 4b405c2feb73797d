import { useEffect, useState } from 'react'
import {
  ACHIEVEMENT_TIMES,
  subscribeAchievementUnlocks,
  UNLOCKED_ACHIEVEMENTS,
} from '../../accounts/career/achievements'
import { useCareer } from '../../accounts/career/useCareer'
import type { ProductId } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** What the player has earned in one game, in the order of the unlockings; follows them as they come. */
export function useTrophies(gameId: ProductId) {
  // Asks the account, whose matches prove some of them.
  useCareer(gameId)
  const unlockedIds = useLocalRecord(UNLOCKED_ACHIEVEMENTS[gameId])
  const times = useLocalRecord(ACHIEVEMENT_TIMES[gameId])
  const [unlocksSeen, setUnlocksSeen] = useState(0)
  useEffect(() => subscribeAchievementUnlocks(() => setUnlocksSeen((count) => count + 1), gameId), [gameId])
  return { unlockedIds, times, unlocksSeen }
}
