/*
 * Builds the side column from the profile card and three framed panels: recent matches, a link to
 * the friends page and the invite links that the caller supplies. `RecentMatches` gets no props
 * and reads its history itself.
 */
import type { ReactNode } from 'react'
import type { DailyBonusState } from '../../economy/daily/useDailyBonus'
import type { DailyWheelState } from '../../economy/daily/useDailyWheel'
import type { WalletState } from '../../economy/wallet/useWallet'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import type { LobbyPlayer } from '../useLobbyPlayer'
import { PlayerCard } from './PlayerCard'
import { RecentMatches } from './RecentMatches'
import '../../shell/controls/controls.css'
import '../../shell/controls/layout.css'
import './LobbyAside.css'

/**
 * The first four props go to `PlayerCard` unchanged. The column keeps no state of its own, so a
 * new balance or reward state reaches the card only when the caller renders again.
 */
type LobbyAsideProps = {
  player: LobbyPlayer
  wallet: WalletState
  dailyBonus: DailyBonusState
  dailyWheel: DailyWheelState
  /** Links to invite friends and to follow the game on social media. */
  invite: ReactNode
}

/** Side column of the lobby with the player's profile, rewards and matches. */
export function LobbyAside({ player, wallet, dailyBonus, dailyWheel, invite }: LobbyAsideProps) {
  return (
    <aside className="lobby-aside" data-testid="lobby-aside">
      <PlayerCard player={player} wallet={wallet} dailyBonus={dailyBonus} dailyWheel={dailyWheel} />
      <AsidePanel name="matches" title="Recent" meta="Last 5">
        <RecentMatches />
      </AsidePanel>
      <AsidePanel name="friends" title="Friends" meta="Phase 1">
        <p>Find players by display name and build your circle.</p>
        <Link to={currentProduct().routes.friends} data-testid="lobby-friends-link">
          Open Friends →
        </Link>
      </AsidePanel>
      <AsidePanel name="invite" title="Share Velmora 304" meta="Invite friends">
        {invite}
      </AsidePanel>
    </aside>
  )
}

/**
 * `name` is not shown to the player. It becomes part of a class and of the test id: "matches"
 * gives `matches-panel` and `lobby-matches-panel`, so a new name must also be changed in styles
 * and tests that use these.
 */
type AsidePanelProps = { name: string; title: string; meta: string; children: ReactNode }

/**
 * May stand below `LobbyAside`, because that function reads the constant only when it renders,
 * after the module has run.
 */
const AsidePanel = ({ name, title, meta, children }: AsidePanelProps) => (
  <section className={`v-card v-tile ${name}-panel panel`} data-testid={`lobby-${name}-panel`}>
    <header>
      <h2 className="v-eyebrow">{title}</h2>
      <small className="v-note">{meta}</small>
    </header>
    {children}
  </section>
)
