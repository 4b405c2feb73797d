import type { DailyBonusState } from '../../economy/daily/useDailyBonus'
import { CoinIcon } from '../../economy/wallet/CoinIcon'
import { type WalletDurability, walletDurabilityText } from '../../economy/wallet/walletSnapshot'
import { formatBalance } from '../../shell/chrome/compactCoins'
import { CountedNumber } from '../../shell/controls/CountedNumber'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import './LobbyCoinsPill.css'

type LobbyCoinsPillProps = {
  /** Null until the balance is known. */
  coins: number | null
  /** The reason why the balance is not known. */
  durability?: WalletDurability
  isGuest: boolean
  level: number | null
  dailyBonus: DailyBonusState
}

/** Shows the player's coins and level, and links to the store. */
export function LobbyCoinsPill({ coins, durability = 'unknown', isGuest, level, dailyBonus }: LobbyCoinsPillProps) {
  const isBonusReady = dailyBonus.kind === 'available'
  const rank = level === null ? '' : `, Level ${level}`
  const balance = coins === null ? walletDurabilityText(durability) : `${formatLocalCount(coins)} Velmora Coins${rank}`
  const name = `Open Store: ${balance}${isBonusReady ? ', daily bonus ready' : ''}${isGuest ? ' — sign in to save progress' : ''}`
  return (
    <Link
      className={`lt-coins-pill${isBonusReady ? ' has-bonus' : ''}${isGuest ? ' is-guest' : ''}`}
      to={currentProduct().routes.store}
      title={name}
      aria-label={name}
      data-bonus-ready={isBonusReady}
      data-guest={isGuest}
      data-testid="lobby-topbar-coins-pill"
      translate="no"
    >
      <CoinIcon />
      <b data-testid="lobby-topbar-coins-balance">
        {coins === null ? '—' : <CountedNumber value={coins} format={formatBalance} />}
      </b>
      <span className="lt-coins-divider" aria-hidden="true">
        ·
      </span>
      <span className="lt-coins-level" data-testid="lobby-topbar-coins-level">
        Lv. {level ?? '—'}
      </span>
      <i className="lt-coins-store" aria-hidden="true" data-testid="lobby-topbar-coins-store-add">
        <svg viewBox="0 0 16 16">
          <path d="M3.4 5.6H12.6L13.4 13.6H2.6ZM5.6 7.4V4.6A2.4 2.4 0 0 1 10.4 4.6V7.4" />
        </svg>
      </i>
      {isBonusReady && <i className="lt-coins-bonus" aria-hidden="true" data-testid="lobby-topbar-coins-bonus-dot" />}
    </Link>
  )
}
