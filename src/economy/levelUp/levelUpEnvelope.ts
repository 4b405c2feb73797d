import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import type { LevelUp, MatchOutcome } from '../progression/matchResult'

/** A new level reached in a match, stored until the player has seen its celebration. */
export type LevelUpEnvelope = LevelUp & { readonly outcome: MatchOutcome }

const reward = v.looseObject({
  reachedLevel: v.number(),
  coins: v.number(),
  baseCoins: v.number(),
  milestoneCoins: v.number(),
})
const schema = v.pipe(
  v.object({
    previousLevel: v.number(),
    newLevel: v.number(),
    levelUpRewards: v.array(reward),
    levelUpBonusCoins: v.number(),
    levelUpUnlockedCosmetics: v.array(v.string()),
    levelUpTitleFlairs: v.array(v.string()),
    levelUpMilestoneLabel: v.optional(v.string()),
    outcome: v.picklist(['win', 'loss']),
  }),
  v.check(({ previousLevel, newLevel }) => newLevel > previousLevel),
)

export const pendingLevelUp = createLocalRecord<LevelUpEnvelope | null>({
  key: 'velmora304.lvlup.pending.v1',
  schema,
  initial: () => null,
})

/**
 * Stores a new level. If the player has not seen the celebration of an earlier level yet, a single celebration shows
 * both levels.
 */
export function stageLevelUpEnvelope(levelUp: LevelUpEnvelope): void {
  pendingLevelUp.update((currentLevelUp) =>
    currentLevelUp
      ? {
          ...levelUp,
          previousLevel: Math.min(currentLevelUp.previousLevel, levelUp.previousLevel),
          newLevel: Math.max(currentLevelUp.newLevel, levelUp.newLevel),
          levelUpRewards: [...currentLevelUp.levelUpRewards, ...levelUp.levelUpRewards],
          levelUpBonusCoins: currentLevelUp.levelUpBonusCoins + levelUp.levelUpBonusCoins,
          levelUpUnlockedCosmetics: [...currentLevelUp.levelUpUnlockedCosmetics, ...levelUp.levelUpUnlockedCosmetics],
          levelUpTitleFlairs: [...currentLevelUp.levelUpTitleFlairs, ...levelUp.levelUpTitleFlairs],
          levelUpMilestoneLabel: levelUp.levelUpMilestoneLabel ?? currentLevelUp.levelUpMilestoneLabel,
        }
      : levelUp,
  )
}
