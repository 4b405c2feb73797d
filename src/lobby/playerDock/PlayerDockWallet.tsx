/*
 * Draws the currency balances of the player dock and, below them, a note on the wallet's
 * durability. Everything comes from the one `summary` prop, and nothing is stored here. While
 * `balances` is `null`, the currencies that `visibleCurrencies` returns show a dash instead of a
 * number.
 */
import type { WalletDurability } from '../../economy/wallet/walletSnapshot'
import { visibleCurrencies, walletDurabilityText } from '../../economy/wallet/walletSnapshot'
import { Button } from '../../shell/controls/Button'
import { StatList } from '../../shell/controls/StatList'
import { formatCount } from '../../shell/texts/numberTexts'

export type PlayerDockWalletSummary = {
  /** `null` until the balances are loaded. */
  readonly balances: {
    readonly coins: number
    readonly gems: number
    readonly xp: number
    readonly trophies: number
  } | null
  readonly durability: WalletDurability
  /**
   * The Retry button needs both this handler and the `signed-error` state. Without the handler,
   * that state shows only its text.
   */
  readonly onRetry?: () => void
}

/**
 * `as const` keeps each `field` as a literal type, so that `balances[field]` type-checks. A new
 * currency needs an entry here and a field in `balances`.
 */
const BALANCE_LABELS = [
  { field: 'coins', label: 'Coins' },
  { field: 'gems', label: 'Gems' },
  { field: 'xp', label: 'XP' },
  { field: 'trophies', label: 'Trophies' },
] as const

export function PlayerDockWallet({ summary }: { summary: PlayerDockWalletSummary }) {
  const { balances, durability, onRetry } = summary
  return (
    <div className="pdock-wallet" data-testid="player-dock-wallet">
      <StatList
        stats={visibleCurrencies(BALANCE_LABELS, balances).map(({ field, label }) => ({
          label,
          value: balances ? formatCount(balances[field]) : '—',
          testId: `player-dock-wallet-${field}`,
        }))}
      />
      <div className="pdock-durability v-note">
        <em data-testid="player-dock-wallet-durability">{walletDurabilityText(durability)}</em>
        {durability === 'signed-error' && onRetry && (
          <Button
            size="small"
            aria-label="Retry wallet sync"
            data-testid="player-dock-wallet-retry"
            onClick={() => onRetry()}
          >
            Retry
          </Button>
        )}
      </div>
    </div>
  )
}
