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

export const stagedLevelUp = createLocalRecord<LevelUpEnvelope | null>({
  key: 'velmora304.lvlup.pending.v1',
  schema,
  initial: () => null,
})

/** Stores a new level. If the previous one was not celebrated yet, both are celebrated together. */
export function stageLevelUp(levelUp: LevelUpEnvelope): void {
  stagedLevelUp.update((staged) =>
    staged
      ? {
          ...levelUp,
          previousLevel: Math.min(staged.previousLevel, levelUp.previousLevel),
          newLevel: Math.max(staged.newLevel, levelUp.newLevel),
          levelUpRewards: [...staged.levelUpRewards, ...levelUp.levelUpRewards],
          levelUpBonusCoins: staged.levelUpBonusCoins + levelUp.levelUpBonusCoins,
          levelUpUnlockedCosmetics: [...staged.levelUpUnlockedCosmetics, ...levelUp.levelUpUnlockedCosmetics],
          levelUpTitleFlairs: [...staged.levelUpTitleFlairs, ...levelUp.levelUpTitleFlairs],
          levelUpMilestoneLabel: levelUp.levelUpMilestoneLabel ?? staged.levelUpMilestoneLabel,
        }
      : levelUp,
  )
}
