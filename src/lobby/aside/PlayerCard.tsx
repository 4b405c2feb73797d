/*
 * Brings together data from two sources. The profile, wallet and daily rewards come in as props,
 * while `CareerStats` reads the match record through its own hooks, so state changes in those
 * hooks render the statistics again and not the whole card. The wallet decides whether the balance
 * and both daily rewards are mounted at all.
 */
import { MATCH_HISTORY } from '../../accounts/career/matchHistory'
import { DEFAULT_GAME } from '../../accounts/career/recordPerGame'
import { useCareer } from '../../accounts/career/useCareer'
import { careerTiles } from '../../accounts/profile/careerTiles'
import { DailyBonusCard } from '../../economy/daily/DailyBonusCard'
import { DailyWheelCard } from '../../economy/daily/DailyWheelCard'
import type { DailyBonusState } from '../../economy/daily/useDailyBonus'
import type { DailyWheelState } from '../../economy/daily/useDailyWheel'
import type { WalletState } from '../../economy/wallet/useWallet'
import { WalletStrip } from '../../economy/wallet/WalletStrip'
import { StatList } from '../../shell/controls/StatList'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { useLocale } from '../../shell/strings/useLocale'
import { LobbyAvatar } from '../LobbyAvatar'
import type { LobbyPlayer } from '../useLobbyPlayer'

/**
 * All four are required, although `dailyBonus` and `dailyWheel` are used only while
 * `wallet.economyEnabled` is true.
 */
type PlayerCardProps = {
  player: LobbyPlayer
  wallet: WalletState
  dailyBonus: DailyBonusState
  dailyWheel: DailyWheelState
}

/** Shows the player's profile, balance, daily rewards and match record. */
export function PlayerCard({ player, wallet, dailyBonus, dailyWheel }: PlayerCardProps) {
  // The link targets are looked up for the current product on each render, so no path is written
  // out in this component.
  const { routes } = currentProduct()
  const { t } = useLocale()
  return (
    <section className="v-card v-tile profile-panel panel">
      <div className="lobby-player">
        <div data-testid="lobby-player-avatar-wrap">
          <span className={player.avatarUrl ? 'has-photo' : undefined} data-testid="lobby-player-avatar">
            <LobbyAvatar player={player} size={84} showVerified testId="lobby-player-avatar" />
          </span>
        </div>
        <div>
          <h2 className="v-heading v-line" data-testid="lobby-player-name" translate="no">
            {player.displayName}
          </h2>
          <span className="v-note v-line" data-testid="lobby-player-handle" translate="no">
            {player.handle}
          </span>
          <Link to={routes.ranked} data-testid="lobby-player-rank-badge">
            ⭐ Ranked Ladder →
          </Link>
        </div>
      </div>
      {wallet.economyEnabled && (
        <div className="lobby-wallet" data-testid="lobby-wallet-slot">
          <WalletStrip wallet={wallet} />
          <DailyBonusCard state={dailyBonus} />
          <DailyWheelCard state={dailyWheel} />
        </div>
      )}
      <CareerStats />
      <nav aria-label="Your pages">
        <Link to={routes.profile}>{t('view_profile')} →</Link>
        <Link to={routes.progression} data-testid="lobby-progression-deep-link">
          {t('progression_and_rewards')} →
        </Link>
        <Link to={routes.ranked} data-testid="lobby-profile-ranked-link">
          Ranked Ladder →
        </Link>
        <Link to={routes.clubs} data-testid="lobby-profile-clubs-link">
          Clubs →
        </Link>
      </nav>
    </section>
  )
}

/**
 * Labels belong to the tiles of `careerTiles` by position, so this order must follow the order in
 * which that function returns them. A tile beyond the fourth would have no label.
 */
const STAT_LABELS = ['Matches', 'Win Rate', 'Best Score', 'Streak']

/**
 * Shows the figures as labelled tiles. If they include matches from other devices, only Matches
 * and Win Rate remain.
 */
function CareerStats() {
  const stats = useCareer()
  // These are the stored matches of the default game, which `careerTiles` needs in addition to the
  // career totals.
  const { items } = useLocalRecord(MATCH_HISTORY[DEFAULT_GAME])
  // Only the value of each tile is kept, and its label is replaced. The flame is tied to the label
  // text: index 3 is "Streak", so a value of 5 becomes "5 🔥". Renaming that label means changing
  // this comparison too.
  const tiles = careerTiles(stats, items).map(({ value }, index) => ({
    label: STAT_LABELS[index],
    value: STAT_LABELS[index] === 'Streak' ? `${value} 🔥` : value,
  }))
  // The last two cover this device only, so they are hidden if the others include matches from other devices.
  return <StatList stats={stats.includesOtherDevices ? tiles.slice(0, 2) : tiles} />
}
