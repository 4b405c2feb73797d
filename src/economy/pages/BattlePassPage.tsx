import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { useToast } from '../../shell/controls/Toast'
import { isDevFlag } from '../../shell/flags/isDevFlag'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { currentProduct } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { SEASON_ID } from '../progression/progressionState'
import { type BattlePassTrack, buildBattlePassTiers, currentPassTier } from '../progression/seasonPass'
import { useClaimOnce } from '../progression/useClaimOnce'
import { useLocalProgression } from '../progression/useLocalProgression'
import { PassProgress } from '../seasonPass/PassProgress'
import { nextClaimableTier, PassTrackRow } from '../seasonPass/PassTrackRow'
import { CLAIM_ERROR_TEXTS, claimedText, premiumPassPrice } from '../seasonPass/passTexts'
import { CoinChip } from '../wallet/CoinChip'
import { usePlayerWallet } from '../wallet/usePlayerWallet'

const TRACKS = [
  { track: 'free', title: 'Free Track' },
  { track: 'premium', title: 'Premium Track' },
] as const

/** The season pass: the player's progress, and fifty rewards on each of its two tracks. */
export function BattlePassPage() {
  const [query] = useSearchParams()
  const wallet = usePlayerWallet()
  const { identity } = wallet
  const isGuest = identity.kind === 'guest'
  const { state, ...progression } = useLocalProgression()
  const pass = state.battlePassState
  // False on a new device until the account's coins are loaded.
  const isBalanceKnown = isGuest || wallet.balance !== null || state.velmoraCoins > 0
  const [tiers] = useState(() => buildBattlePassTiers(SEASON_ID))
  const [toast, showToast] = useToast('battle-pass-toast', 2800)
  const [lastClaim, setLastClaim] = useState<{ tier: number; track: BattlePassTrack } | null>(null)
  const [isClaimAnimated, startClaimAnimation] = useTimedFlag(920)

  const [page, setPage] = useState(0)
  const list = useRef<HTMLDivElement>(null)
  const [firstTier] = useState(() => nextClaimableTier(pass, tiers, 'free') ?? currentPassTier(pass, tiers))
  const scrollToTier = useCallback((tier: number) => {
    const card = list.current?.querySelector<HTMLElement>(`[data-tier="${tier}"]`)
    const firstCard = list.current?.querySelector<HTMLElement>('[data-tier="1"]')
    if (list.current && card && firstCard) list.current.scrollLeft = card.offsetLeft - firstCard.offsetLeft
  }, [])
  useLayoutEffect(() => scrollToTier(firstTier), [scrollToTier, firstTier])

  const claimOnce = useClaimOnce()

  function claim(tier: number, track: BattlePassTrack) {
    const claimResult = progression.claimBattlePassTier(tier, track, tiers)
    if (!claimResult.ok) return showToast(CLAIM_ERROR_TEXTS[claimResult.reason], 'danger')
    setLastClaim({ tier, track })
    startClaimAnimation()
    showToast(claimedText(claimResult))
  }

  function unlockPremium() {
    const purchase = progression.unlockBattlePassPremiumTrack()
    if (purchase.ok) showToast(`Premium track unlocked · ${formatLocalCount(purchase.spent)} coins spent`)
    else if (purchase.reason === 'already_unlocked') showToast('Premium already unlocked.', 'danger')
    else showToast(`Need ${premiumPassPrice()} coins to unlock Premium.`, 'danger')
  }

  function addXp() {
    progression.applyMatchEnd('win', { mode: 'quick', matchType: 'completed', authState: 'signed' })
    showToast('+150 season XP (dev)')
  }

  return (
    <PremiumPageShell
      title="Season Pass"
      subtitle={`Free + Premium · ${tiers.length} tiers`}
      backTo={currentProduct().routes.lobby}
      noScroll
      testId="battle-pass-page"
      actions={
        <CoinChip
          coins={isBalanceKnown ? state.velmoraCoins : null}
          place={isGuest ? undefined : 'on this device'}
          testId="battle-pass-coin-balance"
        />
      }
    >
      <LandscapePages controlledIndex={page} onPageChange={setPage} totalLabel="Season Pass" testId="battle-pass-pager">
        <LandscapePage testId="battle-pass-page-progress">
          <PassProgress
            state={state}
            tiers={tiers}
            isGuest={isGuest}
            onUnlockPremium={unlockPremium}
            onShowTier={(tier) => {
              scrollToTier(tier)
              setPage(1)
            }}
            onAddXp={isDevFlag(query.get('dev')) ? addXp : undefined}
          />
        </LandscapePage>
        <LandscapePage testId="battle-pass-page-tiers">
          {/* Scrolling the rows must not trigger the swipe gesture that changes the page. */}
          <div ref={list} className="pass-tiers v-card" onTouchStart={(event) => event.stopPropagation()}>
            {TRACKS.map(({ track, title }) => (
              <PassTrackRow
                key={track}
                track={track}
                title={title}
                tiers={tiers}
                pass={pass}
                justClaimed={isClaimAnimated && lastClaim?.track === track ? lastClaim.tier : null}
                onClaim={(tier, track) => claimOnce(() => claim(tier, track))}
              />
            ))}
            <p className="pass-notice" data-testid="bp-cosmetic-notice">
              <b>Cosmetic only</b> In-game items affect appearance only — card backs, table styles, profile frames,
              titles, and player identity. They do not change card strength, scoring, or bot behaviour. No cash value.
              The premium-track cost is published and never randomised.
            </p>
          </div>
        </LandscapePage>
      </LandscapePages>
      {toast}
    </PremiumPageShell>
  )
}
