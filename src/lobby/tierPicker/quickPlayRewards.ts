import { MATCH_COMPLETION_REWARD, MATCH_WIN_BONUS } from '../../economy/catalogues/prices'
import { TABLE_TIERS, type TableTier, type TableTierId } from '../../economy/catalogues/tableTiers'

export const quickPlayWinnerReward = ({ winnerBonus }: TableTier): number =>
  MATCH_COMPLETION_REWARD.coins + MATCH_WIN_BONUS.coins + winnerBonus

export const quickPlayLoserReward = ({ loserCompletionReward }: TableTier): number =>
  MATCH_COMPLETION_REWARD.coins + loserCompletionReward

export const isTierUnlocked = ({ unlockRequirement }: TableTier, coins: number): boolean => coins >= unlockRequirement

/** Returns the highest tier that these coins unlock. */
export const bestTierFor = (coins: number): TableTierId =>
  TABLE_TIERS.findLast((tier) => isTierUnlocked(tier, coins))?.id ?? 'classic_felt'
