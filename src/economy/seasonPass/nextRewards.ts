import type { BattlePassState } from '../progression/progressionState'
import type { BattlePassReward, BattlePassTier, BattlePassTrack } from '../progression/seasonPass'
import { rewardCategoryOf } from './PassRewardPicture'

export type NextReward = {
  /** Name of the kind of reward, such as "Coins". */
  readonly kindName: string
  readonly tier: number
  readonly track: BattlePassTrack
  readonly reward: BattlePassReward
  /** True if the player has reached the tier. */
  readonly isReached: boolean
  readonly isClaimed: boolean
}

const HIGHLIGHTED_REWARDS: readonly { kindName: string; includes: (reward: BattlePassReward) => boolean }[] = [
  { kindName: 'Coins', includes: ({ kind }) => kind === 'coins' },
  {
    kindName: 'Card back',
    includes: (reward) => reward.kind === 'cosmetic' && rewardCategoryOf(reward.cosmeticId) === 'card_back',
  },
  { kindName: 'Title', includes: ({ kind }) => kind === 'title_flair' },
]

/**
 * Returns the next unclaimed reward of each kind: coins, card back and title. Rewards of an unlocked track are
 * preferred. If all rewards of a kind are claimed, the last one is returned.
 */
export function nextRewards(pass: BattlePassState, tiers: readonly BattlePassTier[]): readonly NextReward[] {
  const rewards = tiers.flatMap(({ tier, xpRequired, freeReward, premiumReward }) => [
    {
      tier,
      track: 'free' as const,
      reward: freeReward,
      isClaimed: pass.freeClaimedTiers.includes(tier),
      isOpen: true,
      isReached: pass.seasonXp >= xpRequired,
    },
    {
      tier,
      track: 'premium' as const,
      reward: premiumReward,
      isClaimed: pass.premiumClaimedTiers.includes(tier),
      isOpen: pass.premiumUnlocked,
      isReached: pass.premiumUnlocked && pass.seasonXp >= xpRequired,
    },
  ])
  return HIGHLIGHTED_REWARDS.flatMap(({ kindName, includes }) => {
    const rewardsOfKind = rewards.filter(({ reward }) => includes(reward))
    const unclaimed = rewardsOfKind.filter(({ isClaimed }) => !isClaimed)
    const next = unclaimed.find(({ isOpen }) => isOpen) ?? unclaimed[0] ?? rewardsOfKind.at(-1)
    if (!next) return []
    const { tier, track, reward, isReached, isClaimed } = next
    return [{ kindName, tier, track, reward, isReached, isClaimed }]
  })
}
