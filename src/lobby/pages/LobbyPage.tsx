import { useCallback, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { useDailyBonus } from '../../economy/daily/useDailyBonus'
import { useDailyWheel } from '../../economy/daily/useDailyWheel'
import { coinsForTables } from '../../economy/progression/tableTierChoice'
import { useReferralRedemption } from '../../economy/referral/useReferralRedemption'
import { useClosedTestGrant } from '../../economy/testers/useClosedTestGrant'
import { useInternalTester } from '../../economy/testers/useInternalTester'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { areBalancesKnown } from '../../economy/wallet/walletSnapshot'
import { useLastPrivateRoom } from '../../online/room/privateRoomSession'
import { LateDialog, LateExtra, lateCode, usePrepared } from '../../shell/controls/LatePart'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { currentProduct } from '../../shell/product/product'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { LobbyAside } from '../aside/LobbyAside'
import { LobbyFrame } from '../hub/LobbyFrame'
import { askForModePictures } from '../hub/ModeTile'
import type { LobbyMode } from '../hub/modes'
import { useDailyChest } from '../hub/useDailyChest'
import { LobbyGreeting } from '../LobbyGreeting'
import { PhoneExtras } from '../playerDock/PhoneExtras'
import { dailySummaryOf } from '../playerDock/PlayerDockDailyBonus'
import { LobbyTopBar } from '../topBar/LobbyTopBar'
import { useLobbyPlayer } from '../useLobbyPlayer'

const DOCK = lateCode(() => import('../playerDock/PlayerDock').then((m) => m.PlayerDock))
const PICKER = lateCode(() => import('../tierPicker/QuickPlayTierPicker').then((m) => m.QuickPlayTierPicker))
const RETURN = lateCode(() => import('../../online/returnToTable/ReturnToTable').then((m) => m.ReturnFromAnywhere))
const TESTER_BANNER = lateCode(() =>
  import('../../economy/testers/ClosedTestGrantBanner').then((m) => m.ClosedTestGrantBanner),
)
const LATER = [PICKER, DOCK]

/** This element never changes, so it is created only once. */
const INVITE = (
  <>
    <AppInviteShareRow variant="compact" heading="" testId="lobby-app-invite-share" />
    <SocialFollowFooter variant="compact" heading="Follow Velmora 304" testId="lobby-social-follow" />
  </>
)

/** The lobby: the start page of the application, with every game mode. */
export function LobbyPage() {
  askForModePictures()
  useMusicTrack('main_theme_loop')
  usePrepared(LATER)
  const { routes } = currentProduct()
  const navigate = useNavigate()
  const { signOut } = useAuth()
  const wallet = usePlayerWallet()
  const player = useLobbyPlayer()
  const { who } = wallet
  const dailyBonus = useDailyBonus({ who, onClaimed: wallet.retry })
  const dailyWheel = useDailyWheel({ who, onSpun: wallet.retry })
  const internalTester = useInternalTester(who)
  const closedTest = useClosedTestGrant(who)
  useReferralRedemption(who)
  const chest = useDailyChest(wallet)

  const hasSeat = useLastPrivateRoom() !== null

  const [isDockOpen, setDockOpen] = useState(false)
  const [isPickerOpen, setPickerOpen] = useState(false)
  const [isSigningOut, setSigningOut] = useState(false)

  const closeDock = () => setDockOpen(false)
  const closePicker = () => setPickerOpen(false)

  const choose = useCallback(
    (mode: LobbyMode['id']) => {
      const { play, privateTable, tournaments, learn } = routes
      if (mode === 'casual' && isFeatureEnabled('quickplay_tier_picker')) setPickerOpen(true)
      else navigate({ casual: play, private: privateTable, tournaments, learn }[mode])
    },
    [navigate, routes],
  )

  async function leaveAccount() {
    setSigningOut(true)
    await signOut().catch(() => undefined)
    setSigningOut(false)
    closeDock()
  }

  const { durability, economyEnabled, retry } = wallet

  return (
    <LobbyFrame
      topBar={
        <LobbyTopBar
          player={player}
          economyEnabled={economyEnabled}
          dailyBonus={dailyBonus}
          isDockOpen={isDockOpen}
          onOpenDock={() => setDockOpen(true)}
        />
      }
      onChoose={choose}
      chest={chest('lobby-daily-chest-cta')}
      notice={hasSeat && <LateExtra code={RETURN} props={{}} />}
      aside={
        <LobbyAside player={player} wallet={wallet} dailyBonus={dailyBonus} dailyWheel={dailyWheel} invite={INVITE} />
      }
    >
      {closedTest.grantAppliedThisSession && (
        <LateExtra code={TESTER_BANNER} props={{ grantAppliedThisSession: true }} />
      )}
      <LobbyGreeting />
      {isDockOpen && (
        <LateDialog
          code={DOCK}
          onDismiss={closeDock}
          props={{
            open: true,
            onClose: closeDock,
            player,
            walletSummary: economyEnabled
              ? { balances: areBalancesKnown(wallet) ? wallet.wallet : null, durability, onRetry: retry }
              : null,
            dailyBonusSummary: economyEnabled ? dailySummaryOf(dailyBonus) : null,
            onSignOut: leaveAccount,
            signOutBusy: isSigningOut,
            isInternalTester: internalTester.status === 'tester',
            children: <PhoneExtras>{chest('player-dock-daily-chest-cta')}</PhoneExtras>,
          }}
        />
      )}
      {isPickerOpen && (
        <LateDialog
          code={PICKER}
          onDismiss={closePicker}
          props={{
            open: true,
            onClose: closePicker,
            onConfirm: (tier) => navigate(`${routes.play}?tier=${encodeURIComponent(tier)}`),
            coinsBalance: coinsForTables(wallet.balance),
            isGuest: who.kind === 'guest',
          }}
        />
      )}
    </LobbyFrame>
  )
}
