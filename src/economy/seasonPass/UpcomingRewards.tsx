/*
 * Shows a short list of reward cards, each with a picture, a name, a tier and a status. The
 * rewards arrive already selected, with at most one per kind name, because that name is the list
 * key. Selecting a card claims nothing; it only reports the tier to the parent through `onShow`.
 */
import type { BattlePassReward } from '../progression/seasonPass'
import type { NextReward } from './nextRewards'
import { cosmeticName, PassRewardPicture } from './PassRewardPicture'
import { formatPassReward } from './passTexts'
import './UpcomingRewards.css'

/**
 * The pattern is greedy, so everything up to the last " · " is removed: "A · B · C" becomes "C". A
 * name without that separator stays whole.
 */
const rewardName = (reward: BattlePassReward) =>
  reward.kind === 'cosmetic' ? cosmeticName(reward.cosmeticId).replace(/^.* · /, '') : formatPassReward(reward)

/**
 * Claimed is tested first because a claimed reward can also be reached. `nextRewards` counts a
 * premium tier as reached only when premium is unlocked, so a locked premium reward reads
 * "Premium" even if the XP would suffice.
 */
function rewardStatusText({ track, isReached, isClaimed }: NextReward): string {
  if (isClaimed) return 'Claimed'
  if (isReached) return 'Claim it'
  return track === 'premium' ? 'Premium' : ''
}

type UpcomingRewardsProps = {
  rewards: readonly NextReward[]
  /** Called with the tier that the player has selected. */
  onShow: (tier: number) => void
}

/** List of the next rewards in the season pass. Selecting one shows its tier. */
export const UpcomingRewards = ({ rewards, onShow }: UpcomingRewardsProps) => (
  <ul className="pass-coming" aria-label="Next rewards" data-testid="battle-pass-coming">
    {rewards.map((next) => (
      <li key={next.kindName}>
        <button
          type="button"
          className="v-card v-tile pass-coming-reward"
          data-waits={next.isReached && !next.isClaimed}
          data-testid={`battle-pass-coming-${next.track}-${next.tier}`}
          onClick={() => onShow(next.tier)}
        >
          {/* Hidden on phones, where the picture is sufficient. */}
          <small className="v-unseen-low">{next.kindName}</small>
          <span className="pass-coming-picture" aria-hidden="true">
            <PassRewardPicture reward={next.reward} />
          </span>
          <strong className="v-heading">{rewardName(next.reward)}</strong>
          <small className="pass-coming-tier">
            Tier {next.tier} {rewardStatusText(next) && <b>{rewardStatusText(next)}</b>}
          </small>
        </button>
      </li>
    ))}
  </ul>
)
