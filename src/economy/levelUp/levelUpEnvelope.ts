import * as v from 'valibot'
import { createHandOff } from '../../shell/storage/handOff'
import type { LevelUpReward } from '../catalogues/levelRewards'
import type { MatchOutcome, MatchResultBreakdown } from '../progression/matchResult'

/** The new level that a match has brought, on its way from the table to the summary. */
export type LevelUpEnvelope = {
  readonly previousLevel: number
  readonly newLevel: number
  readonly levelUpRewards: readonly LevelUpReward[]
  readonly levelUpBonusCoins: number
  readonly levelUpUnlockedCosmetics: readonly string[]
  readonly levelUpTitleFlairs: readonly string[]
  readonly levelUpMilestoneLabel?: string
  readonly outcome: MatchOutcome
}

const schema = v.pipe(
  v.object({
    previousLevel: v.number(),
    newLevel: v.number(),
    levelUpRewards: v.array(v.unknown()),
    levelUpBonusCoins: v.number(),
    levelUpUnlockedCosmetics: v.array(v.unknown()),
    levelUpTitleFlairs: v.array(v.unknown()),
    outcome: v.picklist(['win', 'loss']),
  }),
  v.check(({ previousLevel, newLevel }) => newLevel > previousLevel),
)

const isLevelUpEnvelope = (value: unknown): value is LevelUpEnvelope => v.is(schema, value)

export const { stage: stageLevelUpEnvelope, take: takeLevelUpEnvelope } = createHandOff(
  'velmora304.lvlup.pending.v1',
  isLevelUpEnvelope,
)

/** Nothing when the match has brought no new level. */
export function levelUpEnvelopeOf(result: MatchResultBreakdown, outcome: MatchOutcome): LevelUpEnvelope | null {
  if (!result.leveledUp) return null
  return {
    previousLevel: result.previousLevel,
    newLevel: result.newLevel,
    levelUpRewards: result.levelUpRewards,
    levelUpBonusCoins: result.levelUpBonusCoins,
    levelUpUnlockedCosmetics: result.levelUpUnlockedCosmetics,
    levelUpTitleFlairs: result.levelUpTitleFlairs,
    levelUpMilestoneLabel: result.levelUpMilestoneLabel,
    outcome,
  }
}
