import { LEVEL_MILESTONES } from '../catalogues/levelRewards'
import { displayedTitle } from '../seasonPass/passTexts'
import { useProgressionState } from './progressionRecord'
import type { ProgressionState } from './progressionState'
import { buildBattlePassTiers } from './seasonPass'

/** Returns the titles that the player has claimed in the season passes, and the latest title earned by a level. */
export function earnedTitles({ level, battlePassState, pastSeasons }: ProgressionState): readonly string[] {
  const seasonTitles = [...pastSeasons, battlePassState].flatMap((pass) =>
    buildBattlePassTiers(pass.seasonId).flatMap(({ tier, premiumReward: reward }) =>
      reward.kind === 'title_flair' && pass.premiumClaimedTiers.includes(tier) ? [displayedTitle(reward.flair)] : [],
    ),
  )
  const levelTitle = LEVEL_MILESTONES.findLast(({ atLevel, titleFlair }) => titleFlair && atLevel <= level)?.titleFlair
  return levelTitle ? [...seasonTitles, levelTitle] : seasonTitles
}

export const useEarnedTitles = (): readonly string[] => earnedTitles(useProgressionState())
