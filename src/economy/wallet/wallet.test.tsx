// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { authStore } from '../../accounts/session/authStore'
import type { PlayerIdentity } from '../../accounts/session/playerIdentity'
import { GUEST_STARTER_COINS, STARTER_BUNDLE_COINS } from '../catalogues/prices'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { useWallet } from './useWallet'
import { WalletStrip } from './WalletStrip'

/** Pending requests. Each test decides when and how they are answered. */
const pendingReplies = vi.hoisted(() => [] as ((result: { data?: unknown; error?: unknown }) => void)[])
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({ rpc: () => new Promise((resolve) => pendingReplies.push(resolve)) }),
}))

const KEY = 'velmora304.economyWallet.v1'
const balances = (coins: number, otherFields = {}) => ({
  data: [{ coins_balance: coins, gems_balance: 50, xp_total: 100, trophies_balance: 0, ...otherFields }],
})
const respond = (request: number, result: object) => act(async () => pendingReplies[request]?.(result))
const guest = (guestId: string) => renderHook(() => useWallet({ kind: 'guest' }, guestId))
const player = (userId: string) => renderHook(() => useWallet({ kind: 'member', userId }, 'g'))

function StripOfFive() {
  return <WalletStrip wallet={useWallet({ kind: 'member', userId: 'five' })} />
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  pendingReplies.length = 0
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a guest has a single balance, which contains the starter grant once', async () => {
  const firstWallet = guest('abc').result.current
  expect(firstWallet).toMatchObject({ wallet: { coins: GUEST_STARTER_COINS }, durability: 'guest', grantApplied: true })
  const key = 'guest:abc|GUEST_STARTER_GRANT_COINS_V1'
  const store = await vi.waitUntil(() => JSON.parse(localStorage.getItem(KEY) ?? 'null'))
  expect(store.subjects['guest:abc']).toMatchObject({ wallet: { coins: GUEST_STARTER_COINS }, seenKeys: [key] })
  const laterWallet = guest('abc').result
  act(() => void progressionActions.grantBundle({ coins: 500 }))
  expect([laterWallet.current.wallet.coins, loadProgressionState().velmoraCoins]).toEqual([
    GUEST_STARTER_COINS + 500,
    GUEST_STARTER_COINS + 500,
  ])
  expect(pendingReplies).toHaveLength(0)
})

test('while the identity is unknown, no wallet is shown and nothing is stored', () => {
  const page = renderHook((identity: PlayerIdentity) => useWallet(identity, 'abc'), {
    initialProps: { kind: 'unknown', expectedId: 'ana' },
  })
  expect(page.result.current.durability).toBe('unknown')
  expect([localStorage.getItem(KEY), loadProgressionState().velmoraCoins, pendingReplies.length]).toEqual([null, 0, 0])
})

test('a starter bundle granted to both wallet and device counts only once', () => {
  const seenKeys = ['guest:abc|GUEST_STARTER_GRANT_COINS_V1', 'guest:abc|STARTER_BUNDLE_COINS_V1']
  const subjects = { 'guest:abc': { wallet: { coins: 500 + STARTER_BUNDLE_COINS }, seenKeys } }
  localStorage.setItem(KEY, JSON.stringify({ version: 1, subjects }))
  progressionActions.grantBundle({ coins: 100 + STARTER_BUNDLE_COINS })
  expect(guest('abc').result.current.wallet.coins).toBe(600 + STARTER_BUNDLE_COINS)
})

test.each([
  ['no figures', { seenKeys: ['guest:abc|GUEST_STARTER_GRANT_COINS_V1'] }, GUEST_STARTER_COINS, true],
  ['no list of grants', { wallet: { coins: 1200 }, seenKeys: 'x' }, 1200, false],
  ['nothing readable', 7, GUEST_STARTER_COINS, true],
  ['less than nothing', { wallet: { coins: -5, gems: 1e308 }, seenKeys: [] }, GUEST_STARTER_COINS, true],
])('repairs a damaged guest wallet with %s', (_, entry, coins, grantApplied) => {
  localStorage.setItem(KEY, JSON.stringify({ version: 1, subjects: { 'guest:abc': entry, 'guest:b': {} } }))
  expect(guest('abc').result.current).toMatchObject({ wallet: { coins, gems: 0 }, grantApplied })
})

test('a guest sees a wallet even if storage is blocked', () => {
  vi.stubGlobal('localStorage', undefined)
  expect(guest('new').result.current.wallet.coins).toBe(GUEST_STARTER_COINS)
})

test('all components share one wallet, and the latest response counts', async () => {
  const [lobby, store] = [player('one'), player('one')]
  expect(lobby.result.current).toMatchObject({ durability: 'signed-loading', wallet: { coins: 0 } })
  await respond(1, balances(3150))
  await respond(0, balances(3000, { grant_applied_now: true }))
  for (const { result } of [lobby, store])
    expect(result.current).toMatchObject({
      durability: 'signed-server',
      wallet: { coins: 3150 },
      grantAppliedThisSession: true,
    })
  act(() => store.result.current.applyServerWallet({ coins: 5400 }))
  expect(lobby.result.current.wallet).toMatchObject({ coins: 5400, gems: 50 })
})

test('a lost connection shows an error, keeps the balances, and can be retried', async () => {
  const { result } = player('two')
  await respond(0, { error: { message: 'x'.repeat(150) } })
  expect(result.current).toMatchObject({ durability: 'signed-error', errorMessage: `${'x'.repeat(100)}…` })
  act(result.current.retry)
  expect(result.current).toMatchObject({ durability: 'signed-loading', errorMessage: null })
  await respond(1, balances(9000))
  act(result.current.retry)
  await respond(2, { data: [] })
  expect(result.current).toMatchObject({ errorMessage: 'Wallet response was empty', wallet: { coins: 9000 } })
})

test('shows coins earned in another tab immediately, and those from another device after returning to the page', async () => {
  vi.spyOn(authStore, 'getSnapshot').mockReturnValue({ ...authStore.getSnapshot(), user: { id: 'six' } } as never)
  const { result } = player('six')
  await respond(0, balances(3000))
  const key = Object.keys(localStorage).find((item) => item.includes('wallet.heard')) ?? ''
  localStorage.setItem(key, JSON.stringify('3500 50 100 0'))
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key })))
  await respond(1, balances(3500))
  expect(result.current.wallet.coins).toBe(3500)
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  expect(result.current.durability, 'quietly').toBe('signed-server')
  await respond(2, balances(4000))
  expect(result.current.wallet.coins).toBe(4000)
  expect(pendingReplies, 'and nobody asks more often').toHaveLength(3)
})

test.each(['this tab', 'another tab'])(
  'spent coins do not reappear when an older response arrives late, after a purchase in %s',
  async (tab) => {
    const id = `buyer in ${tab}`
    vi.spyOn(authStore, 'getSnapshot').mockReturnValue({ ...authStore.getSnapshot(), user: { id } } as never)
    const { result } = player(id)
    await respond(0, balances(12_000))
    act(() => void document.dispatchEvent(new Event('visibilitychange')))
    await new Promise((resolve) => setTimeout(resolve, 5))
    if (tab === 'this tab') act(() => result.current.applyServerWallet({ coins: 3000 }))
    else {
      vi.resetModules()
      const { applyWallet } = await import('../progression/walletCoinSync')
      const { notifyOtherTabs } = await import('./accountChanges')
      applyWallet({ coins: 3000, xp: 100 })
      notifyOtherTabs({ coins: 3000, gems: 50, xp: 100, trophies: 0 }, Date.now())
    }
    await respond(1, balances(12_000))
    expect(loadProgressionState().velmoraCoins).toBe(3000)
    await respond(2, balances(3000))
    expect([result.current.wallet.coins, loadProgressionState().velmoraCoins]).toEqual([3000, 3000])
  },
)

test('a late response does not show the coins of the previous player', async () => {
  const { result, rerender } = renderHook((identity: PlayerIdentity) => useWallet(identity, 'g'), {
    initialProps: { kind: 'member', userId: 'three' },
  })
  rerender({ kind: 'guest' })
  await respond(0, balances(70_000))
  expect(result.current).toMatchObject({ durability: 'guest', wallet: { coins: GUEST_STARTER_COINS } })
})

test('the late response to a purchase does not load the balances of the next player', async () => {
  const { result } = player('seven')
  await respond(0, balances(12_000))
  vi.spyOn(authStore, 'getSnapshot').mockReturnValue({ ...authStore.getSnapshot(), user: { id: 'eight' } } as never)
  act(() => result.current.applyServerWallet({ coins: 3000 }))
  act(() => result.current.retry())
  for (const request of [1, 2]) await respond(request, balances(77))
  expect(result.current.wallet.coins).toBe(3000)
})

test('with the economy turned off no request is sent and nothing is shown', () => {
  sessionStorage.setItem('velmora304:economy-override', 'off')
  const { result } = player('four')
  expect(result.current).toMatchObject({ economyEnabled: false, durability: 'unknown' })
  expect(pendingReplies).toHaveLength(0)
  expect(render(<WalletStrip wallet={result.current} />).container.innerHTML).toBe('')
})

test('the wallet strip shows known balances, a Retry button, and the note that coins are not money', async () => {
  render(<StripOfFive />)
  await respond(0, { error: { message: 'down' } })
  expect(screen.getByTestId('wallet-coins').textContent).toBe('—')
  fireEvent.click(screen.getByTestId('wallet-retry-trigger'))
  expect(screen.getByTestId('wallet-durability').textContent).toBe('Loading wallet…')
  await respond(1, balances(1_234_567))
  expect(screen.getByTestId('wallet-coins').textContent).toBe('1,234,567')
  expect(screen.queryByTestId('wallet-retry-trigger')).toBeNull()

  fireEvent.click(screen.getByTestId('wallet-disclaimer-trigger'))
  fireEvent.click(screen.getByTestId('wallet-disclaimer-text'))
  fireEvent.click(screen.getByTestId('wallet-disclaimer-sheet'))
  expect(screen.queryByTestId('wallet-disclaimer-sheet')).toBeNull()
})
