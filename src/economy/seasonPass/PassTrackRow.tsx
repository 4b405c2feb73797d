/*
 * Renders one reward track of the season pass as a row of tiles, one for each tier, with a claim
 * button in each tile. Whether a tile is locked, claimed, reached or next is derived from `pass`
 * and `tiers` on every render, so no state is kept here. A click only calls `onClaim`; the tile
 * changes once the parent passes an updated `pass`.
 */
import { TransactionButton } from '../player/TransactionButton'
import type { BattlePassState } from '../progression/progressionState'
import { type BattlePassTier, type BattlePassTrack, currentPassTier } from '../progression/seasonPass'
import { cosmeticName, PassRewardPicture } from './PassRewardPicture'
import { PassTile, PassTrack } from './PassTrack'
import { formatPassReward } from './passTexts'

type PassTrackRowProps = {
  track: BattlePassTrack
  title: string
  tiers: readonly BattlePassTier[]
  pass: BattlePassState
  /** The tier whose reward was just claimed. */
  justClaimed: number | null
  onClaim: (tier: number, track: BattlePassTrack) => void | Promise<void>
}

/** Returns the first tier with an unclaimed reward. */
export function nextClaimableTier(
  pass: BattlePassState,
  tiers: readonly BattlePassTier[],
  track: BattlePassTrack,
): number | undefined {
  // While premium is locked there is no next tier, so no tile in that track gets the highlight or
  // the gold button.
  if (track === 'premium' && !pass.premiumUnlocked) return undefined
  const claimedTiers = track === 'free' ? pass.freeClaimedTiers : pass.premiumClaimedTiers
  // The search follows the order of `tiers`, so the lowest tier is found only if the list is
  // ascending. With 250 XP, tiers 1 to 4 requiring 0, 100, 200 and 300 XP, and tier 1 claimed, the
  // result is 2. It is undefined once every reached tier is claimed.
  return tiers.find(({ tier, xpRequired }) => pass.seasonXp >= xpRequired && !claimedTiers.includes(tier))?.tier
}

export function PassTrackRow({ track, title, tiers, pass, justClaimed, onClaim }: PassTrackRowProps) {
  const isLocked = track === 'premium' && !pass.premiumUnlocked
  const claimedTiers = track === 'free' ? pass.freeClaimedTiers : pass.premiumClaimedTiers
  const currentTier = currentPassTier(pass, tiers)
  const next = nextClaimableTier(pass, tiers, track)
  return (
    <PassTrack track={track} title={title} isLocked={isLocked}>
      {tiers.map(({ tier, freeReward, premiumReward }) => {
        const reward = track === 'free' ? freeReward : premiumReward
        const isReached = tier <= currentTier
        const isClaimed = claimedTiers.includes(tier)
        // The order of the cases matters: a locked track hides the other states, and a claimed
        // tier no longer counts as claimable. With current tier 3 and tiers 1 and 2 claimed, tier
        // 2 reads "Claimed", tier 3 "Claim" and tier 4 "Locked". The label also decides whether
        // the button is enabled, so changing the word "Claim" here means changing the comparison
        // below too.
        const buttonLabel = isLocked ? 'Premium' : isClaimed ? 'Claimed' : isReached ? 'Claim' : 'Locked'
        return (
          <PassTile
            key={tier}
            tier={tier}
            track={track}
            picture={<PassRewardPicture reward={reward} />}
            kind={reward.kind}
            title={reward.kind === 'cosmetic' ? cosmeticName(reward.cosmeticId) : undefined}
            content={formatPassReward(reward)}
            isReached={isReached}
            isClaimed={isClaimed}
            isNext={tier === next}
            isJustClaimed={tier === justClaimed}
          >
            <TransactionButton
              size="small"
              tone={tier === next ? 'gold' : 'quiet'}
              disabled={buttonLabel !== 'Claim'}
              aria-label={`${buttonLabel}: tier ${tier}, ${title}`}
              data-testid={`battle-pass-claim-${track}-${tier}`}
              onClick={() => onClaim(tier, track)}
            >
              {buttonLabel}
            </TransactionButton>
          </PassTile>
        )
      })}
    </PassTrack>
  )
}
