import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { useDailyBonus } from '../../economy/daily/useDailyBonus'
import { useDailyWheel } from '../../economy/daily/useDailyWheel'
import { useReferralRedemption } from '../../economy/referral/useReferralRedemption'
import { ClosedTestGrantBanner } from '../../economy/testers/ClosedTestGrantBanner'
import { useClosedTestGrant } from '../../economy/testers/useClosedTestGrant'
import { useInternalTester } from '../../economy/testers/useInternalTester'
import { useAnimatedNumber } from '../../economy/wallet/useAnimatedNumber'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { areBalancesKnown } from '../../economy/wallet/walletSnapshot'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { getNativePlatform } from '../../shell/device/bridge'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { currentProduct } from '../../shell/product/product'
import { useLocale } from '../../shell/strings/useLocale'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { useRewardedAd } from '../../store/ads/useRewardedAd'
import { LobbyAside } from '../aside/LobbyAside'
import { ChestStrip } from '../hub/ChestStrip'
import { ModeTile } from '../hub/ModeTile'
import { LOBBY_MODES, type LobbyMode } from '../hub/modes'
import { ShortcutDock } from '../hub/ShortcutDock'
import { LobbyGreeting } from '../LobbyGreeting'
import { PhoneExtras } from '../playerDock/PhoneExtras'
import { PlayerDock } from '../playerDock/PlayerDock'
import { dailySummaryOf } from '../playerDock/PlayerDockDailyBonus'
import { QuickPlayTierPicker } from '../tierPicker/QuickPlayTierPicker'
import { LobbyTopBar } from '../topBar/LobbyTopBar'
import { useLobbyPlayer } from '../useLobbyPlayer'
import './LobbyPage.css'

/** While the economy is on, the lowest table is open to everybody, whatever is known of the wallet. */
const LOWEST_TIER_COINS = 100

/** Where players land, and from where every mode starts. */
export function LobbyPage() {
  useMusicTrack('main_theme_loop')
  const { t } = useLocale()
  const { routes } = currentProduct()
  const navigate = useNavigate()
  const { signOut } = useAuth()
  const wallet = usePlayerWallet()
  const player = useLobbyPlayer()
  const owner = { authUserId: player.userId, isSignedIn: player.userId !== null }
  const dailyBonus = useDailyBonus({ ...owner, onClaimed: wallet.retry })
  const dailyWheel = useDailyWheel({ ...owner, onSpun: wallet.retry })
  const internalTester = useInternalTester(owner.isSignedIn, player.userId)
  const closedTest = useClosedTestGrant(owner.isSignedIn, player.userId)
  useReferralRedemption(owner.isSignedIn, player.userId)
  const ad = useRewardedAd({
    placementId: 'lobby_daily_chest',
    platformAndroidNative: getNativePlatform() === 'android',
    userId: player.userId,
    onGranted({ coinsBalanceAfter }) {
      if (coinsBalanceAfter !== null) wallet.applyServerWallet({ coins: coinsBalanceAfter })
      wallet.retry()
    },
  })
  const animatedCoins = useAnimatedNumber(wallet.wallet.coins)

  const [isDockOpen, setDockOpen] = useState(false)
  const [isPickerOpen, setPickerOpen] = useState(false)
  const [isSigningOut, setSigningOut] = useState(false)

  const choose: Readonly<Record<LobbyMode['id'], () => void>> = {
    casual: () => (isFeatureEnabled('quickplay_tier_picker') ? setPickerOpen(true) : navigate(routes.play)),
    private: () => navigate(routes.privateTable),
    tournaments: () => navigate(routes.tournaments),
    learn: () => navigate(routes.learn),
  }

  async function leaveAccount() {
    setSigningOut(true)
    await signOut().catch(() => undefined)
    setSigningOut(false)
    setDockOpen(false)
  }

  const chest = (testId: string) => (
    <RewardedAdCta state={ad.state} onTrigger={ad.trigger} mainLabel="+500 Coins" testId={testId} />
  )
  const { durability, economyEnabled, retry } = wallet

  return (
    <div className="app-shell t-premium-shell lobby-page">
      <div className="lobby-shell">
        <ClosedTestGrantBanner grantAppliedThisSession={closedTest.grantAppliedThisSession} />
        <LobbyTopBar
          player={player}
          wallet={wallet}
          animatedCoins={animatedCoins}
          dailyBonus={dailyBonus}
          isDockOpen={isDockOpen}
          onOpenDock={() => setDockOpen(true)}
        />
        <LobbyGreeting />
        <main className="lobby-rail">
          <div className="lobby-hub" data-testid="lobby-hub">
            <section className="panel lobby-design-hero-panel" data-testid="lobby-design-hero-panel">
              <header data-testid="lobby-design-header">
                <span>Premium 304 · Strategy · Trump · Bidding</span>
                <h1>Choose Your Table</h1>
                <p>
                  A premium global card-room. Find a table in under 10 seconds, invite friends worldwide, or sharpen
                  your play in the practice room.
                </p>
              </header>
            </section>
            <section className="modes-panel panel" aria-label={t('lobby_choose_battle')}>
              <header>
                <b>{t('lobby_quick_play')}</b> <span>▸ {t('lobby_choose_battle')}</span>
              </header>
              <div className="lobby-modes-grid">
                {LOBBY_MODES.map((mode, place) => (
                  <ModeTile key={mode.id} mode={mode} place={place} onChoose={choose[mode.id]} />
                ))}
              </div>
            </section>
            <ChestStrip>{chest('lobby-daily-chest-cta')}</ChestStrip>
            <ShortcutDock />
          </div>
          <LobbyAside
            player={player}
            wallet={wallet}
            dailyBonus={dailyBonus}
            dailyWheel={dailyWheel}
            invite={
              <>
                <AppInviteShareRow variant="compact" heading="" testId="lobby-app-invite-share" />
                <SocialFollowFooter variant="compact" heading="Follow Velmora 304" testId="lobby-social-follow" />
              </>
            }
          />
        </main>
      </div>
      <PlayerDock
        open={isDockOpen}
        onClose={() => setDockOpen(false)}
        player={player}
        walletSummary={
          economyEnabled
            ? { balances: areBalancesKnown(wallet) ? wallet.wallet : null, durability, onRetry: retry }
            : null
        }
        dailyBonusSummary={economyEnabled ? dailySummaryOf(dailyBonus) : null}
        onSignOut={leaveAccount}
        signOutBusy={isSigningOut}
        isInternalTester={internalTester.status === 'tester'}
      >
        <PhoneExtras>{chest('player-dock-daily-chest-cta')}</PhoneExtras>
      </PlayerDock>
      <PremiumBottomDock activeRoute={routes.lobby} testId="lobby-premium-dock" />
      <QuickPlayTierPicker
        open={isPickerOpen}
        onClose={() => setPickerOpen(false)}
        onConfirm={(tier) => navigate(`${routes.play}?tier=${encodeURIComponent(tier)}`)}
        coinsBalance={economyEnabled ? Math.max(LOWEST_TIER_COINS, wallet.wallet.coins) : 0}
        isGuest={!owner.isSignedIn}
      />
    </div>
  )
}
