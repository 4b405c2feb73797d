/*
 * Shows the coin balance on a button that also starts a top-up. Without a handler, or with
 * `hideTopUp`, the button is disabled and loses its plus sign and hint, so it only displays the
 * balance.
 */
import { formatBalance } from './compactCoins'
import '../controls/layout.css'
import './CoinHud.css'

type CoinHudProps = {
  /** Null until the balance is known. */
  coins: number | null
  onTopUp?: () => void
  hideTopUp?: boolean
  testId?: string
}

export function CoinHud({ coins, onTopUp, hideTopUp, testId = 'coin-hud' }: CoinHudProps) {
  const topUp = hideTopUp ? undefined : onTopUp
  // Screen readers get the exact number, while the visible text goes through formatBalance.
  const balance = coins === null ? 'not known yet' : `${coins} Velmora Coins`
  return (
    <button
      type="button"
      className="v-reach chud-root"
      data-lifts
      data-testid={testId}
      data-disabled={!topUp}
      disabled={!topUp}
      aria-label={`Your balance: ${balance}${topUp ? ' — tap to top up' : ''}`}
      onClick={topUp && (() => topUp())}
    >
      <span className="chud-icon" aria-hidden="true" />
      <span className="chud-value" data-testid={`${testId}-value`} translate="no">
        {coins === null ? '—' : formatBalance(coins)}
      </span>
      {topUp && (
        <span className="chud-plus" aria-hidden="true">
          +
        </span>
      )}
    </button>
  )
}
