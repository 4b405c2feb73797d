import { useEffect, useState } from 'react'
import {
  ACHIEVEMENT_TIMES,
  subscribeAchievementUnlocks,
  UNLOCKED_ACHIEVEMENTS,
} from '../../accounts/career/achievements'
import { useCareer } from '../../accounts/career/useCareer'
import type { ProductId } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'

/** Returns the achievements that the player has earned in a game, in the order in which they were unlocked. */
export function useTrophies(gameId: ProductId) {
  // Loads the account's career, which may unlock achievements earned on other devices.
  useCareer(gameId)
  const unlockedIds = useLocalRecord(UNLOCKED_ACHIEVEMENTS[gameId])
  const times = useLocalRecord(ACHIEVEMENT_TIMES[gameId])
  const [unlockCount, setUnlockCount] = useState(0)
  useEffect(() => subscribeAchievementUnlocks(() => setUnlockCount((count) => count + 1), gameId), [gameId])
  return { unlockedIds, times, unlockCount }
}
