import { type LevelUpReward, levelUpRewardsBetween, summarizeLevelUpRewards } from '../catalogues/levelRewards'
import { MATCH_COMPLETION_REWARD, MATCH_WIN_BONUS } from '../catalogues/prices'
import { findTableTier, type TableTierId } from '../catalogues/tableTiers'
import { addVelmoraCoins, addXp } from './coinsAndXp'
import { grantCosmetic } from './cosmeticOwnership'
import { recordHands, recordMissionMatchCompleted, recordMissionMatchWon } from './missionProgress'
import type { ProgressionState } from './progressionState'
import { addSeasonXp } from './seasonPass'

export type MatchOutcome = 'win' | 'loss'

/** Rewards of one or more new levels. */
export type LevelUp = {
  readonly previousLevel: number
  readonly newLevel: number
  readonly levelUpRewards: readonly LevelUpReward[]
  readonly levelUpBonusCoins: number
  /** Items that the new level unlocks, without those already owned. */
  readonly levelUpUnlockedCosmetics: readonly string[]
  readonly levelUpTitleFlairs: readonly string[]
  readonly levelUpMilestoneLabel?: string
}

export type MatchResultBreakdown = LevelUp & {
  readonly next: ProgressionState
  readonly baseCompletionCoins: number
  readonly baseCompletionXp: number
  readonly winBonusCoins: number
  readonly winBonusXp: number
  readonly tierAwardCoins: number
  readonly tierAwardLabel: 'winner_bonus' | 'loser_completion_reward'
  readonly totalCoinsAwarded: number
  readonly totalXpAwarded: number
  readonly leveledUp: boolean
}

/** Grants the rewards of all levels after `previousLevel`, up to and including `newLevel`. */
export function applyLevelUp(
  state: ProgressionState,
  previousLevel: number,
  newLevel: number,
): LevelUp & { readonly next: ProgressionState } {
  const levelUpRewards = levelUpRewardsBetween(previousLevel, newLevel)
  const levelUp = summarizeLevelUpRewards(levelUpRewards)
  let next = addVelmoraCoins(state, levelUp.totalCoins)
  const levelUpUnlockedCosmetics: string[] = []
  for (const id of levelUp.unlockedCosmeticIds) {
    const grantResult = grantCosmetic(next, id)
    if (!grantResult.ok) continue
    next = grantResult.next
    levelUpUnlockedCosmetics.push(id)
  }
  return {
    next,
    previousLevel,
    newLevel,
    levelUpRewards,
    levelUpBonusCoins: levelUp.totalCoins,
    levelUpUnlockedCosmetics,
    levelUpTitleFlairs: levelUp.titleFlairs,
    ...(levelUp.topMilestoneLabel && { levelUpMilestoneLabel: levelUp.topMilestoneLabel }),
  }
}

const NO_TIER = { winnerBonus: 0, loserCompletionReward: 0 }

/**
 * Applies a finished match to the record: coins, XP, daily missions, season progress, and the rewards of a new level.
 */
export function applyMatchResult(
  state: ProgressionState,
  outcome: MatchOutcome,
  dateIso: string,
  /** Table tier of the match, by default the selected one. With `null`, no tier adds coins to the reward. */
  tierIdOverride?: TableTierId | null,
  /** Number of hands that were not yet counted during the match. */
  newHands = 0,
  /** True if the account receives the coins. They and the rewards of a new level are then added after the payment. */
  isPaidLater = false,
): MatchResultBreakdown {
  const won = outcome === 'win'
  const tier = tierIdOverride === null ? NO_TIER : findTableTier(tierIdOverride ?? state.selectedTableTier)
  const completionReward = MATCH_COMPLETION_REWARD
  const bonus = won ? MATCH_WIN_BONUS : { coins: 0, xp: 0 }
  const tierAwardCoins = won ? tier.winnerBonus : tier.loserCompletionReward
  const matchCoins = completionReward.coins + bonus.coins + tierAwardCoins
  const matchXp = completionReward.xp + bonus.xp
  const hands = Number.isFinite(newHands) ? Math.max(0, Math.floor(newHands)) : 0

  let next = addXp(isPaidLater ? state : addVelmoraCoins(state, matchCoins), matchXp)
  next = recordHands(recordMissionMatchCompleted(next, dateIso), dateIso, hands)
  if (won) next = recordMissionMatchWon(next, dateIso)
  next = {
    ...next,
    battlePassState: addSeasonXp(next.battlePassState, matchXp),
    completedMatches: state.completedMatches + 1,
    wonMatches: state.wonMatches + (won ? 1 : 0),
  }

  const levelUp = applyLevelUp(next, state.level, isPaidLater ? state.level : next.level)
  return {
    ...levelUp,
    baseCompletionCoins: completionReward.coins,
    baseCompletionXp: completionReward.xp,
    winBonusCoins: bonus.coins,
    winBonusXp: bonus.xp,
    tierAwardCoins,
    tierAwardLabel: won ? 'winner_bonus' : 'loser_completion_reward',
    totalCoinsAwarded: matchCoins + levelUp.levelUpBonusCoins,
    totalXpAwarded: matchXp,
    newLevel: next.level,
    leveledUp: next.level > state.level,
  }
}
