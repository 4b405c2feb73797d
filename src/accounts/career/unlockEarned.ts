import type { ProductId } from '../../shell/product/product'
import { MATCH_MASTER_WINS, UNLOCKED_ACHIEVEMENTS } from './achievements'

type CareerTotals = { readonly game: ProductId; readonly matches_won: number; readonly hands_played: number }

/**
 * Unlocks the achievements that the player has earned according to the account's totals, which include all devices.
 * They are stored without a date, because the totals do not contain one, and no toast appears.
 */
export function unlockEarnedAchievements({ game, matches_won: won, hands_played: hands }: CareerTotals): void {
  const earnedIds = [
    ...(hands > 0 ? ['ach_first_hand'] : []),
    ...(won > 0 ? ['ach_first_win'] : []),
    ...(won >= MATCH_MASTER_WINS ? ['ach_match_master'] : []),
  ]
  const unlockedAchievements = UNLOCKED_ACHIEVEMENTS[game].read()
  const newIds = earnedIds.filter((id) => !unlockedAchievements.includes(id))
  if (newIds.length > 0) UNLOCKED_ACHIEVEMENTS[game].write([...unlockedAchievements, ...newIds])
}
