/*
 * Assembles the lobby from hooks and passes their results down as props. The wallet comes first,
 * because its `identity` feeds the daily bonus, wheel, tester and grant hooks, and its `retry` is
 * their callback after a claim or a spin. A chosen mode runs through `openMode`, which either
 * navigates or opens the tier picker. The dock and the picker are rendered only while their flag
 * is set, and both get their close function from here.
 */
import { useCallback, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { useDailyBonus } from '../../economy/daily/useDailyBonus'
import { useDailyWheel } from '../../economy/daily/useDailyWheel'
import { balanceForTableTiers } from '../../economy/progression/tableTierChoice'
import { useClosedTestGrant } from '../../economy/testers/useClosedTestGrant'
import { useInternalTester } from '../../economy/testers/useInternalTester'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { areBalancesKnown } from '../../economy/wallet/walletSnapshot'
import { useLastPrivateRoom } from '../../online/room/privateRoomSession'
import { LazyDialog, LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent, preloadedComponent } from '../../shell/controls/lazyComponent'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { currentProduct } from '../../shell/product/product'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { LobbyAside } from '../aside/LobbyAside'
import { LobbyFrame } from '../hub/LobbyFrame'
import { preloadModePictures } from '../hub/ModeTile'
import type { LobbyMode } from '../hub/modes'
import { useDailyChest } from '../hub/useDailyChest'
import { LobbyGreeting } from '../LobbyGreeting'
import { PhoneExtras } from '../playerDock/PhoneExtras'
import { dailySummaryOf } from '../playerDock/PlayerDockDailyBonus'
import { LobbyTopBar } from '../topBar/LobbyTopBar'
import { useLobbyPlayer } from '../useLobbyPlayer'

/**
 * This loader and the next import the same module, so one module load serves both dialogs. Each
 * `then` picks a single named export out of it.
 */
const PLAYER_DOCK = preloadedComponent(() => import('./lazyParts').then((m) => m.PlayerDock))
const TIER_PICKER = preloadedComponent(() => import('./lazyParts').then((m) => m.QuickPlayTierPicker))
/**
 * The import sits inside a function, so loading this page does not itself request the code of the
 * prompt. It is rendered only for a player with a remembered room.
 */
const RETURN_PROMPT = lazyComponent(() =>
  import('../../online/returnToTable/ReturnToTable').then((m) => m.GlobalReturnToTable),
)
const TESTER_BANNER = lazyComponent(() =>
  import('../../economy/testers/ClosedTestGrantBanner').then((m) => m.ClosedTestGrantBanner),
)

/** Links to invite friends and to follow the game. They never change, so they are created only once. */
const INVITE_LINKS = (
  <>
    <AppInviteShareRow variant="compact" heading="" testId="lobby-app-invite-share" />
    <SocialFollowFooter variant="compact" heading="Follow Velmora 304" testId="lobby-social-follow" />
  </>
)

/** The lobby: the start page of the application, with every game mode. */
export function LobbyPage() {
  // This runs in the render body, so it is repeated on each render, for example when a dialog
  // opens. Repeated calls therefore have to stay cheap.
  preloadModePictures()
  useMusicTrack('main_theme_loop')
  const { routes } = currentProduct()
  const navigate = useNavigate()
  const { signOut } = useAuth()
  const wallet = usePlayerWallet()
  const player = useLobbyPlayer()
  const { identity } = wallet
  // A claim calls `wallet.retry`, the same function that the dock gets as `onRetry`, so the
  // balance can follow the new coins. The wheel is linked in the same way.
  const dailyBonus = useDailyBonus({ identity, onClaimed: wallet.retry })
  const dailyWheel = useDailyWheel({ identity, onSpun: wallet.retry })
  const internalTester = useInternalTester(identity)
  const closedTest = useClosedTestGrant(identity)
  // The hook returns a function that builds the chest button for a given test id. It is called
  // once for the lobby and once for the dock, so both buttons come from one hook call.
  const chest = useDailyChest(wallet)

  const hasSeat = useLastPrivateRoom() !== null
  // Starts as true, so with a remembered room the greeting is held back until the return prompt
  // reports through `onResult`. If it reports false, the greeting appears. Without a room, this
  // flag has no effect.
  const [canReturn, setCanReturn] = useState(true)

  // Read in two places: the top bar gets it as a prop, and the dialog is mounted only while it is
  // true.
  const [isDockOpen, setDockOpen] = useState(false)
  const [isPickerOpen, setPickerOpen] = useState(false)
  const [isSigningOut, setSigningOut] = useState(false)

  const closeDock = () => setDockOpen(false)
  const closePicker = () => setPickerOpen(false)

  // `useCallback` keeps the function the same between renders as long as `navigate` and `routes`
  // stay the same.
  const openMode = useCallback(
    (mode: LobbyMode['id']) => {
      const { play, privateTable, tournaments, learn } = routes
      // With the flag on, 'casual' opens the picker, and navigation waits for its `onConfirm`.
      // With the flag off it goes straight to `routes.play`. The mode 'private' leads to
      // `routes.privateTable`, which is why the ids are mapped instead of being used as route
      // names.
      if (mode === 'casual' && isFeatureEnabled('quickplay_tier_picker')) setPickerOpen(true)
      else navigate({ casual: play, private: privateTable, tournaments, learn }[mode])
    },
    [navigate, routes],
  )

  // Shows the busy state, waits for the sign-out and then closes the dock. It does not navigate.
  async function signOutAndLeave() {
    setSigningOut(true)
    // A rejection is caught here, so the two steps below run in either case and the button cannot
    // stay busy.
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
          durability={durability}
          dailyBonus={dailyBonus}
          isDockOpen={isDockOpen}
          onOpenDock={() => setDockOpen(true)}
        />
      }
      onChoose={openMode}
      chest={chest('lobby-daily-chest-cta')}
      notice={hasSeat && <LazyExtra code={RETURN_PROMPT} props={{ onResult: setCanReturn }} />}
      aside={
        <LobbyAside
          player={player}
          wallet={wallet}
          dailyBonus={dailyBonus}
          dailyWheel={dailyWheel}
          invite={INVITE_LINKS}
        />
      }
    >
      {closedTest.grantAppliedThisSession && (
        <LazyExtra code={TESTER_BANNER} props={{ grantAppliedThisSession: true }} />
      )}
      {/* The greetings would cover the way back to a running match. */}
      {!(hasSeat && canReturn) && <LobbyGreeting />}
      {isDockOpen && (
        <LazyDialog
          code={PLAYER_DOCK}
          onDismiss={closeDock}
          props={{
            open: true,
            onClose: closeDock,
            player,
            walletSummary: economyEnabled
              ? { balances: areBalancesKnown(wallet) ? wallet.wallet : null, durability, onRetry: retry }
              : null,
            dailyBonusSummary: economyEnabled ? dailySummaryOf(dailyBonus) : null,
            onSignOut: signOutAndLeave,
            signOutBusy: isSigningOut,
            isInternalTester: internalTester.status === 'tester',
            children: <PhoneExtras>{chest('player-dock-daily-chest-cta')}</PhoneExtras>,
          }}
        />
      )}
      {isPickerOpen && (
        <LazyDialog
          code={TIER_PICKER}
          onDismiss={closePicker}
          props={{
            open: true,
            onClose: closePicker,
            // The tier is encoded so that a special character cannot break the query: a value such
            // as 'a&b' becomes `?tier=a%26b`.
            onConfirm: (tier) => navigate(`${routes.play}?tier=${encodeURIComponent(tier)}`),
            coinsBalance: balanceForTableTiers(wallet.balance),
            isGuest: identity.kind === 'guest',
          }}
        />
      )}
    </LobbyFrame>
  )
}
