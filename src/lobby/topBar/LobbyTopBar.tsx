import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import type { DailyBonusState } from '../../economy/daily/useDailyBonus'
import type { WalletDurability } from '../../economy/wallet/walletSnapshot'
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { Link } from '../../shell/history/Link'
import { HelpIcon, LeaderboardsIcon, ReplayIcon } from '../../shell/icons/goldIcons'
import { currentProduct } from '../../shell/product/product'
import { LanguageSelector } from '../../shell/strings/LanguageSelector'
import { LobbyAvatar } from '../LobbyAvatar'
import type { LobbyPlayer } from '../useLobbyPlayer'
import { LobbyCoinsPill } from './LobbyCoinsPill'
import { LobbySoundToggle } from './LobbySoundToggle'
import './LobbyTopBar.css'

const NAV_LINKS = [
  { id: 'leaderboards', to: 'leaderboards', label: 'Leaderboard', Icon: LeaderboardsIcon },
  { id: 'rules', to: 'rules', label: 'Rules', Icon: HelpIcon },
  { id: 'replays', to: 'replays', label: 'Replays', Icon: ReplayIcon },
] as const

/** Top bar with the game's logo. `children` are shown beside the logo. */
export const LobbyBrandBar = ({ children }: { children?: ReactNode }) => (
  <header className="v-bar lobby-topbar">
    <Link
      className="v-reach lobby-brand"
      to={currentProduct().routes.lobby}
      aria-label={currentProduct().name}
      data-testid="lobby-brand"
    >
      <Velmora304RoyalLogo variant="wordmark" size={36} testId="lobby-royal-logo" />
    </Link>
    {children}
  </header>
)

type LobbyTopBarProps = {
  player: LobbyPlayer
  economyEnabled: boolean
  durability?: WalletDurability
  dailyBonus: DailyBonusState
  isDockOpen: boolean
  onOpenDock: () => void
}

/** The top bar of the lobby: logo, language, links to other pages, and the player's coins and avatar. */
export function LobbyTopBar(props: LobbyTopBarProps) {
  const { player, economyEnabled, durability, dailyBonus, isDockOpen, onOpenDock } = props
  const { routes } = currentProduct()
  const navigate = useNavigate()
  return (
    <LobbyBrandBar>
      <nav aria-label="Lobby navigation">
        {/* On narrow screens only the tabs scroll: coins and avatar stay visible. */}
        <div className="lobby-tabs">
          <LanguageSelector testId="lobby-language-selector" />
          {NAV_LINKS.map(({ id, to, label, Icon }) => (
            <Link
              key={id}
              className="lobby-tab icon-only"
              to={routes[to]}
              title={label}
              aria-label={label}
              data-testid={`lobby-tab-${id}`}
            >
              <Icon size={18} title="" />
              <span>{label}</span>
            </Link>
          ))}
          <LobbySoundToggle />
        </div>
        <span className="lt-divider" aria-hidden="true" data-testid="lobby-topbar-right-divider" />
        {economyEnabled && (
          <LobbyCoinsPill
            coins={player.coins}
            durability={durability}
            isGuest={player.identity.kind === 'guest'}
            level={player.level}
            dailyBonus={dailyBonus}
          />
        )}
        <button
          type="button"
          className="v-reach v-awaits lt-watch-earn"
          title="Watch & Earn — bonus Velmora Coins"
          aria-label="Open Watch & Earn — bonus Velmora Coins"
          data-testid="lobby-topbar-watch-earn"
          onClick={() => navigate(`${routes.store}?tab=free`)}
        >
          <svg viewBox="0 0 20 20" aria-hidden="true">
            <path d="M7 4.6 15.4 10 7 15.4Z" />
          </svg>
          <i aria-hidden="true">+</i>
        </button>
        <button
          type="button"
          className={player.avatarUrl ? 'v-reach lt-avatar has-photo' : 'v-reach lt-avatar'}
          title="Player dock"
          aria-label="Open player dock"
          aria-haspopup="dialog"
          aria-expanded={isDockOpen}
          data-testid="lobby-topbar-avatar"
          onClick={onOpenDock}
        >
          <LobbyAvatar player={player} size={34} testId="lobby-topbar-avatar" />
          <i className="lt-presence" aria-hidden="true" />
        </button>
      </nav>
    </LobbyBrandBar>
  )
}
