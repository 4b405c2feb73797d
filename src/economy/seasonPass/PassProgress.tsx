/*
 * Shows the season progress next to the upcoming rewards, and offers the premium track for coins.
 * All figures are derived again on each render from the pass state and the list of tiers, so both
 * must describe the same season. The component keeps no state and changes none: unlocking, opening
 * a tier and adding test XP are left to the callbacks of its parent.
 */
import { Button } from '../../shell/controls/Button'
import { HeroHead } from '../../shell/controls/HeroHead'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { PREMIUM_PASS_COST_COINS } from '../catalogues/prices'
import { TransactionButton } from '../player/TransactionButton'
import type { ProgressionState } from '../progression/progressionState'
import { type BattlePassTier, currentPassTier, passTierProgress } from '../progression/seasonPass'
import { GuestNote } from '../progressionPage/GuestNote'
import { nextRewards } from './nextRewards'
import { PassSummary } from './PassSummary'
import { premiumPassPrice } from './passTexts'
import { UpcomingRewards } from './UpcomingRewards'
import './PassProgress.css'

/**
 * `isGuest` changes only the wording and adds the sign-in note. It has no influence on whether the
 * unlock button is disabled.
 */
type PassProgressProps = {
  state: ProgressionState
  tiers: readonly BattlePassTier[]
  isGuest: boolean
  onUnlockPremium: () => void
  onShowTier: (tier: number) => void
  /** Adds XP for testing. Set only during development. */
  onAddXp?: () => void
}

/** The player's season progress, with a button to unlock the premium track. */
export function PassProgress(props: PassProgressProps) {
  const { state, tiers, isGuest, onUnlockPremium, onShowTier, onAddXp } = props
  const { velmoraCoins, battlePassState: pass } = state
  // `nextTier` is `null` once there is no further tier, and the summary then shows a sentence
  // instead of the XP numbers.
  const { earned, needed, nextTier } = passTierProgress(pass, tiers)
  // A balance equal to the price is enough.
  const canAfford = velmoraCoins >= PREMIUM_PASS_COST_COINS
  const price = premiumPassPrice()
  // The label names the price in both cases, so a player who lacks coins sees why the button is
  // disabled. Once premium is unlocked, another text replaces it.
  const premiumLabel = canAfford ? `Unlock Premium (${price})` : `Need ${price} coins`
  // The unlock button is disabled both after the purchase and while the coins are short, but it
  // loses its sheen only after the purchase. The button for test XP appears only if its callback
  // is set.
  return (
    <div className="pass-progress">
      <div className="pass-words">
        <div data-testid="battle-pass-design-header">
          <HeroHead
            align="start"
            eyebrow="Discovery · Season Pass"
            title="Earn season tiers"
            aside="In-game items only. No cash value, no real money. Free Track is yours; Premium Track unlocks with Velmora Coins."
          />
        </div>
        <UpcomingRewards rewards={nextRewards(pass, tiers)} onShow={onShowTier} />
        <p>
          Earn season XP from matches{isGuest ? '' : ' on this device'}. Each tier on the Free Track is yours; the
          Premium Track unlocks with {price} Velmora Coins (in-game items only — no cash value, no real money).
        </p>
      </div>
      <PassSummary
        testId="battle-pass-current-tier"
        tier={currentPassTier(pass, tiers)}
        tierCount={tiers.length}
        text={
          nextTier === null
            ? 'All tiers reached.'
            : `${formatLocalCount(earned)} / ${formatLocalCount(needed)} XP to tier ${nextTier}`
        }
        value={earned}
        max={needed}
      >
        <div className="pass-actions">
          {onAddXp && (
            <Button data-testid="battle-pass-dev-add-xp" onClick={onAddXp}>
              +XP (dev)
            </Button>
          )}
          <TransactionButton
            tone="gold"
            className={pass.premiumUnlocked ? undefined : 'v-sheen'}
            disabled={pass.premiumUnlocked || !canAfford}
            data-testid="battle-pass-unlock-premium"
            onClick={onUnlockPremium}
          >
            {pass.premiumUnlocked ? 'Premium unlocked' : premiumLabel}
          </TransactionButton>
        </div>
        {isGuest && (
          <GuestNote testId="battle-pass-sign-in">Your matches count here once you have signed in.</GuestNote>
        )}
      </PassSummary>
    </div>
  )
}
