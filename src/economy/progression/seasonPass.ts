/*
 * Builds the reward tiers of a season and works out from the season XP which tier is reached and
 * what can be claimed. Changes are returned as new objects, or refused with a reason, and the
 * caller has to save them. A claim first marks the tier in the pass and then adds the reward to
 * that marked record, so both changes arrive together. The lookups expect the tiers in ascending
 * order, as they are built here.
 */
import { PASS_TIER_COUNT, PREMIUM_PASS_COST_COINS } from '../catalogues/prices'
import { addVelmoraCoins, addXp, type ProgressionOutcome } from './coinsAndXp'
import { grantCosmetic } from './cosmeticOwnership'
import type { BattlePassState, ProgressionState } from './progressionState'

const XP_PER_TIER = 750

export type BattlePassTrack = 'free' | 'premium'

export type BattlePassReward =
  | { readonly kind: 'coins'; readonly amount: number }
  | { readonly kind: 'xp'; readonly amount: number }
  | { readonly kind: 'cosmetic'; readonly cosmeticId: string }
  | { readonly kind: 'title_flair'; readonly flair: string }

export type BattlePassTier = {
  readonly tier: number
  /**
   * Total XP since the start of the season, not since the previous tier: tier 10 needs 7,500.
   */
  readonly xpRequired: number
  readonly freeReward: BattlePassReward
  readonly premiumReward: BattlePassReward
}

export type PassTierProgress = {
  readonly earned: number
  readonly needed: number
  /** `null` after the last tier. */
  readonly nextTier: number | null
}

export type PassClaimError = 'no_reward_at_tier' | 'tier_not_unlocked' | 'premium_locked' | 'already_claimed'

export type ClaimPassTierResult =
  | {
      readonly ok: true
      /**
       * Just the pass; the caller still has to put it into the progression record.
       */
      readonly next: BattlePassState
      readonly reward: BattlePassReward
      readonly track: BattlePassTrack
    }
  | { readonly ok: false; readonly reason: PassClaimError }

export type ClaimBattlePassRewardResult = ProgressionOutcome<
  PassClaimError,
  {
    readonly reward: BattlePassReward
    readonly track: BattlePassTrack
    /**
     * 0 if the reward is of another kind; the same holds for `xpAwarded`.
     */
    readonly coinsAwarded: number
    readonly xpAwarded: number
    /** Set only if the player did not own the item before. */
    readonly unlockedCosmeticId?: string
    readonly titleFlair?: string
  }
>

/**
 * The season id changes only the ids of the card backs and the title. Amounts and XP are the same
 * for every season.
 */
export function buildBattlePassTiers(seasonId: string): readonly BattlePassTier[] {
  return Array.from({ length: PASS_TIER_COUNT }, (_, index) => {
    const tier = index + 1
    return { tier, xpRequired: XP_PER_TIER * tier, ...rewardsOfTier(seasonId, tier) }
  })
}

function rewardsOfTier(seasonId: string, tier: number): Pick<BattlePassTier, 'freeReward' | 'premiumReward'> {
  const cardBackReward = (track: BattlePassTrack): BattlePassReward => ({
    kind: 'cosmetic',
    cosmeticId: `bp_${seasonId}_${track}_skin_${tier}`,
  })
  // The last tier has to be tested first, because a multiple of 5 or 10 would otherwise get a card
  // back instead of the title.
  if (tier === PASS_TIER_COUNT)
    return {
      freeReward: cardBackReward('free'),
      premiumReward: { kind: 'title_flair', flair: `Season ${seasonId} Pass Master` },
    }
  // Tested before the multiples of 5, which include these tiers. Otherwise the free reward of tier
  // 10 would be 250 coins.
  if (tier % 10 === 0) return { freeReward: cardBackReward('free'), premiumReward: cardBackReward('premium') }
  if (tier % 5 === 0) return { freeReward: { kind: 'coins', amount: 250 }, premiumReward: cardBackReward('premium') }
  // For example, the premium reward is 400 coins at tier 4 and 200 XP at tier 7.
  return {
    freeReward: { kind: 'xp', amount: 100 },
    premiumReward: tier % 2 === 0 ? { kind: 'coins', amount: 400 } : { kind: 'xp', amount: 200 },
  }
}

export function currentPassTier(pass: BattlePassState, tiers: readonly BattlePassTier[]): number {
  // With 1,600 XP, tier 2 (1,500) is the last one reached. Below 750 XP the result is 0, which is
  // not a real tier.
  return tiers.findLast((tier) => tier.xpRequired <= pass.seasonXp)?.tier ?? 0
}

export function passTierProgress(pass: BattlePassState, tiers: readonly BattlePassTier[]): PassTierProgress {
  const current = currentPassTier(pass, tiers)
  const next = tiers.find((tier) => tier.tier === current + 1)
  // After the last tier `needed` is 0, so check `nextTier` before dividing by it. `earned` is then
  // the XP of the whole season.
  if (!next) return { earned: pass.seasonXp, needed: 0, nextTier: null }
  // Tier n must be at index n - 1. With 1,600 XP, 100 of the 750 XP needed for tier 3 are earned.
  const tierStartXp = current === 0 ? 0 : tiers[current - 1].xpRequired
  return { earned: pass.seasonXp - tierStartXp, needed: next.xpRequired - tierStartXp, nextTier: next.tier }
}

function withPremiumUnlocked(pass: BattlePassState, unlock: boolean): BattlePassState {
  return unlock && !pass.premiumUnlocked ? { ...pass, premiumUnlocked: true } : pass
}

export function addSeasonXp(pass: BattlePassState, amount: number): BattlePassState {
  // Zero, negative, NaN and infinite amounts return the same object, so season XP never goes down
  // here.
  return Number.isFinite(amount) && amount > 0 ? { ...pass, seasonXp: pass.seasonXp + amount } : pass
}

export function unlockPremiumPass(
  state: ProgressionState,
): ProgressionOutcome<'already_unlocked' | 'insufficient_coins', { readonly spent: number }> {
  const spent = PREMIUM_PASS_COST_COINS
  // Tested before the price, so an owner is never charged again and gets this reason even with too
  // few coins.
  if (state.battlePassState.premiumUnlocked) return { ok: false, reason: 'already_unlocked' }
  if (state.velmoraCoins < spent) return { ok: false, reason: 'insufficient_coins' }
  const battlePassState = withPremiumUnlocked(state.battlePassState, true)
  return { ok: true, next: { ...state, velmoraCoins: state.velmoraCoins - spent, battlePassState }, spent }
}

function claimPassTier(
  pass: BattlePassState,
  tiers: readonly BattlePassTier[],
  tier: number,
  track: BattlePassTrack,
): ClaimPassTierResult {
  const claimedTiersField = track === 'free' ? 'freeClaimedTiers' : 'premiumClaimedTiers'
  const passTier = tiers.find((item) => item.tier === tier)
  if (!passTier) return { ok: false, reason: 'no_reward_at_tier' }
  // Tested before the premium lock: a premium tier that is not reached yet reports
  // `tier_not_unlocked`, even without the premium pass.
  if (pass.seasonXp < passTier.xpRequired) return { ok: false, reason: 'tier_not_unlocked' }
  if (track === 'premium' && !pass.premiumUnlocked) return { ok: false, reason: 'premium_locked' }
  if (pass[claimedTiersField].includes(tier)) return { ok: false, reason: 'already_claimed' }
  const reward = track === 'free' ? passTier.freeReward : passTier.premiumReward
  // The new list replaces the old one in a copy, so the pass that was passed in stays unchanged.
  return { ok: true, next: { ...pass, [claimedTiersField]: [...pass[claimedTiersField], tier] }, reward, track }
}

export function claimBattlePassReward(
  state: ProgressionState,
  tiers: readonly BattlePassTier[],
  tier: number,
  track: BattlePassTrack,
): ClaimBattlePassRewardResult {
  const claim = claimPassTier(state.battlePassState, tiers, tier, track)
  if (!claim.ok) return claim
  const { reward } = claim
  // Rewards are added to this state, not to `state`; otherwise the mark would be lost and the tier
  // could be claimed again.
  const stateAfterClaim = { ...state, battlePassState: claim.next }
  const result = { ok: true, reward, track, coinsAwarded: 0, xpAwarded: 0 } as const
  switch (reward.kind) {
    case 'coins':
      return { ...result, next: addVelmoraCoins(stateAfterClaim, reward.amount), coinsAwarded: reward.amount }
    case 'xp':
      return { ...result, next: addXp(stateAfterClaim, reward.amount), xpAwarded: reward.amount }
    case 'cosmetic': {
      const grantResult = grantCosmetic(stateAfterClaim, reward.cosmeticId)
      // If the item is not granted, the claim still succeeds and the tier stays marked. Only
      // `unlockedCosmeticId` is left out.
      return grantResult.ok
        ? { ...result, next: grantResult.next, unlockedCosmeticId: reward.cosmeticId }
        : { ...result, next: stateAfterClaim }
    }
    case 'title_flair':
      return { ...result, next: stateAfterClaim, titleFlair: reward.flair }
  }
}
