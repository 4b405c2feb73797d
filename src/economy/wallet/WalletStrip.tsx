import { useState } from 'react'
import { Card } from '../../shell/controls/Card'
import { useLiveAfterLoading } from '../../shell/hooks/useLiveAfterLoading'
import { formatCount } from '../../shell/texts/numberTexts'
import type { WalletState } from './useWallet'
import { WalletDisclaimerSheet } from './WalletDisclaimerSheet'
import { areBalancesKnown, visibleCurrencies, walletDurabilityText } from './walletSnapshot'
import './WalletStrip.css'

const CURRENCIES = [
  { field: 'coins', label: 'Coins', cardLabel: 'Velmora Coins' },
  { field: 'gems', label: 'Gems', cardLabel: 'Gems' },
  { field: 'xp', label: 'XP', cardLabel: 'XP' },
  { field: 'trophies', label: 'Trophies', cardLabel: 'Trophies' },
] as const

type WalletStripProps = { wallet: WalletState; variant?: 'compact' | 'card' }

/** Shows the balances and where they are stored, as a compact strip or as a card. */
export function WalletStrip({ wallet, variant = 'compact' }: WalletStripProps) {
  const [isAboutOpen, setAboutOpen] = useState(false)
  const live = useLiveAfterLoading(areBalancesKnown(wallet))
  if (!wallet.economyEnabled) return null

  const isCard = variant === 'card'
  const prefix = isCard ? 'wallet-card' : 'wallet'
  const isKnown = areBalancesKnown(wallet)

  const stats = visibleCurrencies(CURRENCIES, wallet.wallet).map(({ field, label, cardLabel }) => (
    <span key={field} className={isCard ? 'v-row wallet-figure' : 'wallet-figure'}>
      <span className="wallet-figure__label">{isCard ? cardLabel : label}</span>
      <span className="v-heading wallet-figure__value" data-testid={`${prefix}-${field}`}>
        {isKnown ? formatCount(wallet.wallet[field]) : '—'}
      </span>
    </span>
  ))
  const durability = (
    <span className="wallet-durability" data-testid={`${prefix}-durability`}>
      {walletDurabilityText(wallet.durability)}
    </span>
  )
  const buttons = (
    <>
      {wallet.durability === 'signed-error' && (
        <button
          type="button"
          className="v-link wallet-button"
          aria-label="Retry wallet sync"
          data-testid={`${prefix}-retry-trigger`}
          onClick={wallet.retry}
        >
          Retry
        </button>
      )}
      <button
        type="button"
        className="v-link wallet-button"
        aria-label="About Velmora Coins and Gems"
        data-testid={`${prefix}-disclaimer-trigger`}
        onClick={() => setAboutOpen(true)}
      >
        No cash value
      </button>
    </>
  )

  return (
    <>
      {isCard ? (
        <Card className="wallet-card" aria-label="Wallet" data-testid="wallet-card">
          <h3 className="v-heading">Wallet</h3>
          <div className="wallet-card__grid">{stats}</div>
          <footer className="wallet-card__footer">
            {durability}
            <span className="wallet-card__buttons">{buttons}</span>
          </footer>
        </Card>
      ) : (
        <div className="wallet-strip" role="status" aria-live={live} data-testid="wallet-strip">
          {stats}
          {durability}
          {buttons}
        </div>
      )}
      {isAboutOpen && <WalletDisclaimerSheet onClose={() => setAboutOpen(false)} />}
    </>
  )
}
