import { formatLocalCount } from '../../shell/texts/numberTexts'
import { findCosmetic } from '../catalogues/cosmetics'
import { PREMIUM_PASS_COST_COINS } from '../catalogues/prices'
import type { BattlePassReward, ClaimBattlePassRewardResult, PassClaimError } from '../progression/seasonPass'

/** Returns a title as players see it. Stored titles contain the season's id, such as "Season s1" for "Season 1". */
export const displayedTitle = (flair: string) => flair.replace(/^Season s(?=\d)/, 'Season ')

export const premiumPassPrice = (): string => formatLocalCount(PREMIUM_PASS_COST_COINS)

export function formatPassReward(reward: BattlePassReward | undefined): string {
  switch (reward?.kind) {
    case 'coins':
      return `${formatLocalCount(reward.amount)} coins`
    case 'xp':
      return `${formatLocalCount(reward.amount)} XP`
    case 'cosmetic':
      return `Item\n${reward.cosmeticId.split('_').at(-1)}`
    case 'title_flair':
      return displayedTitle(reward.flair)
    default:
      return '—'
  }
}

export const CLAIM_ERROR_TEXTS: Readonly<Record<PassClaimError, string>> = {
  tier_not_unlocked: 'Earn more season XP to unlock this tier.',
  already_claimed: 'Reward already claimed for this tier.',
  premium_locked: 'Unlock the Premium track to claim.',
  no_reward_at_tier: 'No reward defined at this tier.',
}

export function claimedText(claim: Extract<ClaimBattlePassRewardResult, { ok: true }>): string {
  const { reward, unlockedCosmeticId } = claim
  switch (reward.kind) {
    case 'coins':
      return `+${formatLocalCount(reward.amount)} Velmora Coins`
    case 'xp':
      return `+${formatLocalCount(reward.amount)} XP`
    case 'cosmetic': {
      // The card back of the last tier is not in the catalogue. It is always new, because players cannot get it
      // elsewhere.
      const isNew = unlockedCosmeticId !== undefined || !findCosmetic(reward.cosmeticId)
      return isNew ? 'Cosmetic unlocked — head to your locker' : 'Cosmetic already owned — reward recorded'
    }
    case 'title_flair':
      return `Honorific unlocked: ${displayedTitle(reward.flair)}`
  }
}
