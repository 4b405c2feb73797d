// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import type { WalletState } from '../../economy/wallet/useWallet'
import { UNKNOWN_WALLET } from '../../economy/wallet/walletSnapshot'
import { LobbyCoinsPill, shortBalance } from './LobbyCoinsPill'

afterEach(cleanup)

test.each([
  [9999, '9,999'],
  [10_000, '10.0K'],
  [12_345, '12.3K'],
  [1_234_567, '1234.6K'],
])('%i coins fit into the pill as %s', (coins, text) => expect(shortBalance(coins)).toBe(text))

const NEVER_READ = { ...UNKNOWN_WALLET, economyEnabled: true, retry() {}, applyServerWallet() {} }
const holding = (coins: number, change: Partial<WalletState>): WalletState => ({
  ...NEVER_READ,
  wallet: { ...UNKNOWN_WALLET.wallet, coins },
  ...change,
})

test.each([
  [holding(2000, { durability: 'guest' }), '2,000', '2,000 Velmora Coins, Level 1 — sign in to save progress'],
  [holding(12_345, { durability: 'signed-error', updatedAtMs: 1 }), '12.3K', '12,345 Velmora Coins, Level 1'],
  [NEVER_READ, '—', 'Loading wallet…'],
])('the pill tells what is known: $durability', (wallet, shown, name) => {
  render(
    <MemoryRouter>
      <LobbyCoinsPill wallet={wallet} animatedCoins={wallet.wallet.coins} level={1} dailyBonus={{ kind: 'guest' }} />
    </MemoryRouter>,
  )
  expect(screen.getByTestId('lobby-topbar-coins-balance').textContent).toBe(shown)
  expect(screen.getByRole('link').getAttribute('aria-label')).toBe(`Open Store: ${name}`)
})
