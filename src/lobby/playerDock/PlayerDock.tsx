/*
 * Draws the panel with the player's name and rank, the economy rows and the links. The outer
 * component renders nothing while closed, so the inner one is mounted anew at each opening.
 * Whether the player is a guest decides between the guest note with a sign-in link and the
 * sign-out button. Links close the panel when clicked, while signing out leaves the closing to the
 * caller.
 */
import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { currentProduct, type Product } from '../../shell/product/product'
import { LobbyAvatar } from '../LobbyAvatar'
import type { LobbyPlayer } from '../useLobbyPlayer'
import { PlayerDockDailyBonus, type PlayerDockDailySummary } from './PlayerDockDailyBonus'
import { PlayerDockWallet, type PlayerDockWalletSummary } from './PlayerDockWallet'
import { RankPill } from './RankPill'
import './PlayerDock.css'

type PlayerDockProps = {
  open: boolean
  onClose: () => void
  player: LobbyPlayer
  /** Balance of the player; `null` while the economy is turned off. */
  walletSummary?: PlayerDockWalletSummary | null
  /**
   * Null or missing leaves out the row. If the wallet summary is absent too, the whole economy
   * block disappears.
   */
  dailyBonusSummary?: PlayerDockDailySummary | null
  /**
   * Without this function the sign-out button is left out, even for a signed-in player.
   */
  onSignOut?: () => void
  /**
   * While true, the button is disabled and reads "Signing out…", so a second click cannot start
   * another sign-out.
   */
  signOutBusy?: boolean
  isInternalTester?: boolean
  /** Content that the lobby has no space for on small screens. */
  children?: ReactNode
}

/**
 * `id` serves as the React key and as the end of the test id, so it has to be unique among the
 * links.
 */
type DockLink = { id: string; icon: string; label: string; to: string; tone?: 'green' }

/**
 * Builds the links in display order, with optional entries spread in from arrays that may be
 * empty. A guest who is no tester gets three: profile, settings and sign-in. A signed-in tester
 * gets four: profile, the two founder pages and settings. `satisfies` keeps the tone of the
 * sign-in entry as the literal 'green' instead of a plain string.
 */
const dockLinks = (routes: Product['routes'], isSignedIn: boolean, isInternalTester: boolean): DockLink[] => [
  { id: 'view-profile', icon: '👤', label: 'View Profile', to: routes.profile, tone: 'green' },
  ...(isInternalTester
    ? [
        { id: 'founder-kpis', icon: '📊', label: 'Founder KPIs', to: '/founder/kpis' },
        { id: 'closed-testing', icon: '🛡', label: 'Closed Testing', to: '/founder/closed-testing' },
      ]
    : []),
  { id: 'settings', icon: '⚙', label: 'Settings', to: routes.settings },
  ...(isSignedIn
    ? []
    : [{ id: 'signin', icon: '🔑', label: 'Sign In', to: routes.signIn, tone: 'green' } satisfies DockLink]),
]

/** Panel that opens over the lobby, with the player's profile, balance and links to other pages. */
export const PlayerDock = ({ open, ...dock }: PlayerDockProps) => (open ? <OpenDock {...dock} /> : null)

/**
 * `open` is omitted from the props because the outer component has already decided on it. The
 * defaults give `disabled` and `aria-busy` a real boolean when the caller passes nothing.
 */
function OpenDock({
  onClose,
  player,
  walletSummary,
  dailyBonusSummary,
  onSignOut,
  signOutBusy = false,
  isInternalTester = false,
  children,
}: Omit<PlayerDockProps, 'open'>) {
  // Each kind of identity other than 'guest' counts as signed in, so a new kind would get the
  // sign-out button and no guest note.
  const isSignedIn = player.identity.kind !== 'guest'
  return (
    <Dialog className="pdock-overlay" label="Player dock" testId="player-dock-overlay" onDismiss={onClose}>
      <div className="v-sheet pdock-panel" data-testid="player-dock-panel">
        <header>
          <div data-testid="player-dock-avatar">
            <LobbyAvatar player={player} size={44} showVerified testId="player-dock-avatar" />
          </div>
          <div className="pdock-who">
            <b className="v-heading" data-testid="player-dock-name" translate="no">
              {player.displayName}
            </b>
            <div>
              <span className="v-note v-line" data-testid="player-dock-handle" translate="no">
                {player.handle}
              </span>
              <RankPill identity={player.identity} />
            </div>
          </div>
          <CloseButton isInHeading aria-label="Close player dock" data-testid="player-dock-close" onClick={onClose} />
        </header>
        {children}
        {(walletSummary || dailyBonusSummary) && (
          <div className="pdock-economy" data-testid="player-dock-economy-slot">
            {walletSummary && <PlayerDockWallet summary={walletSummary} />}
            {dailyBonusSummary && <PlayerDockDailyBonus summary={dailyBonusSummary} />}
          </div>
        )}
        {!isSignedIn && (
          <p className="v-note" data-testid="player-dock-guest-note">
            <strong>Guest mode.</strong> With an account, coins, level and wins count on every device, beside daily
            bonuses.
          </p>
        )}
        <nav aria-label="You">
          {dockLinks(currentProduct().routes, isSignedIn, isInternalTester).map(({ id, icon, label, to, tone }) => (
            <ButtonLink key={id} to={to} tone={tone} data-testid={`player-dock-${id}`} onClick={onClose}>
              <RowContent icon={icon} label={label} />
            </ButtonLink>
          ))}
          {isSignedIn && onSignOut && (
            <Button
              tone="danger"
              disabled={signOutBusy}
              aria-busy={signOutBusy}
              data-testid="player-dock-signout"
              onClick={onSignOut}
            >
              <RowContent icon="⏻" label={signOutBusy ? 'Signing out…' : 'Sign Out'} />
            </Button>
          )}
        </nav>
      </div>
    </Dialog>
  )
}

/**
 * Shared by the links and the sign-out button, so that their rows look alike. The icon and the
 * arrow are hidden from screen readers, which leaves the label as the accessible name.
 */
const RowContent = ({ icon, label }: { icon: string; label: string }) => (
  <>
    <i aria-hidden="true">{icon}</i>
    <span>{label}</span>
    <span aria-hidden="true">→</span>
  </>
)
