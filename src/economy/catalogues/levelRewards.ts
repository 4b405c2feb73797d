/**
 * Computes the coins and unlocks that a player gets for rising through the levels. Levels from 2
 * upwards have a base amount, and a few also match an entry in the frozen milestone list. Callers
 * pass two levels to get one reward per level gained, and can then hand that list to the summary,
 * which adds up the coins and gathers the unlocks. Nothing here stores state or pays anything out.
 */
export type LevelMilestone = {
  readonly atLevel: number
  readonly bonusCoins: number
  readonly unlockCosmeticId?: string
  readonly titleFlair?: string
  readonly label: string
}

/**
 * Object.freeze is shallow, so the entries are frozen as well as the array. A level should appear
 * once, because the lookup takes the first match.
 */
export const LEVEL_MILESTONES: readonly LevelMilestone[] = Object.freeze(
  (
    [
      { atLevel: 5, bonusCoins: 500, label: 'Rising Star' },
      { atLevel: 10, bonusCoins: 1500, unlockCosmeticId: 'back_crimson_lacquer', label: 'Crimson Initiate' },
      { atLevel: 20, bonusCoins: 5000, unlockCosmeticId: 'back_kolam', label: 'Kolam Adept' },
      { atLevel: 25, bonusCoins: 7500, unlockCosmeticId: 'skin_royal_green', label: 'Royal Apprentice' },
      {
        atLevel: 50,
        bonusCoins: 15000,
        unlockCosmeticId: 'frame_royal',
        titleFlair: 'Royal Adept',
        label: 'Royal Adept',
      },
      {
        atLevel: 100,
        bonusCoins: 50000,
        unlockCosmeticId: 'avatar_legend',
        titleFlair: 'Velmora Legend',
        label: 'Velmora Legend',
      },
    ] satisfies LevelMilestone[]
  ).map((milestone) => Object.freeze(milestone)),
)

export type LevelUpReward = {
  readonly reachedLevel: number
  /** Sum of the base reward and the milestone reward. */
  readonly coins: number
  readonly baseCoins: number
  readonly milestoneCoins: number
  readonly unlockCosmeticId?: string
  readonly titleFlair?: string
  readonly milestoneLabel?: string
}

export type LevelUpSummary = {
  readonly totalCoins: number
  readonly unlockedCosmeticIds: readonly string[]
  readonly titleFlairs: readonly string[]
  readonly topMilestoneLabel?: string
}

function findLevelMilestone(level: number): LevelMilestone | undefined {
  return LEVEL_MILESTONES.find((milestone) => milestone.atLevel === level)
}

/** Returns the coins for reaching a level: 250 for level 2, and 50 more for each further level, up to 2,500. */
export function levelUpCoins(level: number): number {
  if (!Number.isFinite(level) || level < 2) return 0
  // The cap is reached at level 47: 250 + 45 * 50 = 2500.
  return Math.floor(Math.min(2500, 250 + (level - 2) * 50))
}

function levelUpRewardFor(level: number): LevelUpReward | undefined {
  if (!Number.isFinite(level) || level < 2) return undefined
  const reachedLevel = Math.floor(level)
  const baseCoins = levelUpCoins(reachedLevel)
  const milestone = findLevelMilestone(reachedLevel)
  const milestoneCoins = milestone?.bonusCoins ?? 0
  // Level 10 gives 650 base coins and 1500 milestone coins, 2150 together. The spreads leave an
  // optional key out entirely when it has no value.
  return {
    reachedLevel,
    coins: baseCoins + milestoneCoins,
    baseCoins,
    milestoneCoins,
    ...(milestone && { milestoneLabel: milestone.label }),
    ...(milestone?.unlockCosmeticId && { unlockCosmeticId: milestone.unlockCosmeticId }),
    ...(milestone?.titleFlair && { titleFlair: milestone.titleFlair }),
  }
}

/** Returns the rewards for all levels after `fromLevel`, up to and including `toLevel`. */
export function levelUpRewardsBetween(fromLevel: number, toLevel: number): readonly LevelUpReward[] {
  // An infinite `toLevel` would keep the loop below running forever.
  if (!Number.isFinite(fromLevel) || !Number.isFinite(toLevel)) return []
  const rewards: LevelUpReward[] = []
  // Going from 9.7 to 11.2 gives levels 10 and 11. The first possible level is 2, and a `toLevel`
  // that is not higher gives an empty list.
  for (let level = Math.max(1, Math.floor(fromLevel)) + 1; level <= Math.floor(toLevel); level++) {
    const reward = levelUpRewardFor(level)
    if (reward) rewards.push(reward)
  }
  return rewards
}

export function summarizeLevelUpRewards(rewards: readonly LevelUpReward[]): LevelUpSummary {
  // Relies on ascending levels, as levelUpRewardsBetween returns them, so that the last label
  // belongs to the highest milestone.
  const topMilestoneLabel = rewards.findLast((reward) => reward.milestoneLabel)?.milestoneLabel
  return {
    totalCoins: rewards.reduce((sum, reward) => sum + reward.coins, 0),
    unlockedCosmeticIds: definedValues(rewards.map((reward) => reward.unlockCosmeticId)),
    titleFlairs: definedValues(rewards.map((reward) => reward.titleFlair)),
    ...(topMilestoneLabel && { topMilestoneLabel }),
  }
}

/**
 * Drops the gaps and repeated values, and keeps the order of first appearance.
 */
function definedValues(values: readonly (string | undefined)[]): readonly string[] {
  return [...new Set(values.filter((value) => value !== undefined))]
}
