// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { CoinHud } from './CoinHud'
import { compactCoins } from './compactCoins'
import { PremiumBottomDock } from './PremiumBottomDock'
import { PremiumPageShell } from './PremiumPageShell'
import { pickIconSize } from './Velmora304RoyalLogo'

afterEach(cleanup)

test.each([
  [0, '0'],
  [-5000, '-5,000'],
  [999, '999'],
  [1000, '1k'],
  [1250, '1.3k'],
  [9999, '10k'],
  [12_345, '12.3k'],
  [999_999, '1000k'],
  [1_000_000, '1M'],
  [12_345_000, '12.3M'],
])('%d coins are shown as %s', (coins, text) => {
  expect(compactCoins(coins)).toBe(text)
})

test.each([
  [24, 48],
  [32, 72],
  [44, 96],
  [64, 128],
  [120, 256],
  [300, 512],
])('a logo of %d pixels uses the image file of %d pixels', (size, file) => {
  expect(pickIconSize(size)).toBe(file)
})

test('a balance without a top-up action is not a button', () => {
  const topUp = vi.fn()
  const { rerender } = render(<CoinHud coins={2500} onTopUp={topUp} />)
  fireEvent.click(screen.getByRole('button', { name: 'Your balance: 2500 Velmora Coins — tap to top up' }))
  expect(topUp).toHaveBeenCalledOnce()

  rerender(<CoinHud coins={2500} onTopUp={topUp} hideTopUp />)
  const button = screen.getByRole('button', { name: 'Your balance: 2500 Velmora Coins' })
  expect(button).toHaveProperty('disabled', true)
  expect(button.textContent).toBe('2,500')
})

test.each([
  { at: '/progression?focus=daily', active: '/progression', marked: ['daily'] },
  { at: '/progression?focus=missions', active: '/progression', marked: ['missions'] },
  { at: '/progression', active: '/progression', marked: [] },
  { at: '/friends/42', active: '/friends/42', marked: ['friends'] },
  { at: '/lobby', active: '/lobby', marked: [] },
  { at: '/k/me', active: '/k/me', routes: { profile: '/k/me', friends: '/' }, marked: ['profile'] },
])('at $at the dock marks $marked as current', ({ at, active, routes, marked }) => {
  render(
    <MemoryRouter initialEntries={[at]}>
      <PremiumBottomDock activeRoute={active} routes={routes} testId="dock" />
    </MemoryRouter>,
  )
  const current = screen.getAllByRole('link').filter((link) => link.getAttribute('aria-current') === 'page')
  expect(current.map((link) => link.dataset.testid)).toEqual(marked.map((name) => `dock-${name}`))
})

function Address() {
  return <output>{useLocation().pathname}</output>
}

test.each([
  [undefined, 1, '/lobby'],
  ['/tournaments', 5, '/tournaments'],
  ['back', 1, '/lobby'],
  ['back', 2, '/news'],
])('Back to %s with %d history entries opens %s', (backTo, entries, path) => {
  vi.spyOn(window.history, 'length', 'get').mockReturnValue(entries)
  render(
    <MemoryRouter initialEntries={['/news', '/about']} initialIndex={1}>
      <PremiumPageShell title="About" backTo={backTo} />
      <Address />
    </MemoryRouter>,
  )
  expect(screen.queryByTestId('pps-home')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Back' }))
  expect(screen.getAllByRole('status').at(-1)?.textContent).toBe(path)
  vi.restoreAllMocks()
})
