// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import type { ComponentProps } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { formatBalance } from '../../shell/chrome/compactCoins'
import { LobbyCoinsPill } from './LobbyCoinsPill'

afterEach(cleanup)

test.each([
  [9999, '9,999'],
  [10_000, '10K'],
  [12_345, '12.3K'],
  [1_234_567, '1.2M'],
])('%i coins are shortened to %s', (coins, text) => expect(formatBalance(coins)).toBe(text))

test.each<[Omit<ComponentProps<typeof LobbyCoinsPill>, 'dailyBonus'>, string, string]>([
  [{ coins: 2000, level: 1, isGuest: true }, '2,000', '2,000 Velmora Coins, Level 1 — sign in to save progress'],
  [{ coins: 12_345, level: 1, isGuest: false }, '12.3K', '12,345 Velmora Coins, Level 1'],
  [{ coins: null, level: null, isGuest: false }, '—', 'Loading wallet…'],
  [{ coins: null, durability: 'signed-error', level: null, isGuest: false }, '—', "Couldn't sync wallet"],
])('the pill shows all known values immediately: %o', (player, displayedText, name) => {
  render(
    <MemoryRouter>
      <LobbyCoinsPill {...player} dailyBonus={{ kind: 'guest' }} />
    </MemoryRouter>,
  )
  expect(screen.getByTestId('lobby-topbar-coins-balance').textContent).toBe(displayedText)
  expect(screen.getByRole('link').getAttribute('aria-label')).toBe(`Open Store: ${name}`)
})
