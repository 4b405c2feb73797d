// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { UNKNOWN_WALLET, type WalletDurability } from '../../economy/wallet/walletSnapshot'
import { formatCount } from '../../shell/texts/numberTexts'
import { AdMobBridge } from '../ads/adMobBridge'
import { COIN_BUNDLES } from '../catalogue/storeCatalogue'
import { StorePage } from './StorePage'

/**
 * Vitest lifts `vi.mock` calls above the imports, so the object that their factories read has to
 * come from `vi.hoisted`. The mocks read its fields at the time of the call, so a test can change
 * the wallet, the reply or the flags by assigning to them.
 */
const player = vi.hoisted(() => ({ wallet: {} as object, reply: {} as unknown, flags: false }))
vi.mock('../../economy/wallet/usePlayerWallet', () => ({ usePlayerWallet: () => player.wallet }))
vi.mock('../../shell/flags/featureFlags', () => ({ isFeatureEnabled: () => player.flags }))
// Keeps the other exports of the backend and replaces just its client. A function call resolves
// without an error to whatever `player.reply` holds at that moment, so the reply must be set
// before the ad is watched.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  getBackendClient: () => ({ functions: { invoke: async () => ({ data: player.reply, error: null }) } }),
}))

const applyServerWallet = vi.fn()
const retry = vi.fn()
/**
 * Sets the wallet that the next render will see. A state other than `guest` gives a member even
 * without a `userId`, which is enough for the balance tests, but the ads need a real id.
 */
const hold = (durability: WalletDurability, coins: number, userId: string | null = null) => {
  const updatedAtMs = durability === 'signed-server' ? 1 : 0
  const wallet = { ...UNKNOWN_WALLET.wallet, coins }
  const identity = userId || durability !== 'guest' ? { kind: 'member', userId } : { kind: 'guest' }
  // The balance is unknown while the wallet loads or after it failed. `null` makes the page show
  // '—' instead of the 0 coins in the table below.
  const balance = durability === 'signed-loading' || durability === 'signed-error' ? null : coins
  player.wallet = { ...UNKNOWN_WALLET, wallet, durability, updatedAtMs, identity, balance, applyServerWallet, retry }
}

/**
 * The memory router starts at the last entry, so the store is open and the lobby lies one step
 * behind it. The `*` route renders the store at any path, so tests check where a link leads by
 * reading the router's location.
 */
function openStore(path = '/store', adsBridge?: AdMobBridge) {
  const routes = [{ path: '*', element: <StorePage adsBridge={adsBridge} /> }]
  const router = createMemoryRouter(routes, { initialEntries: ['/lobby', path] })
  render(<RouterProvider router={router} />)
  return router
}
/**
 * Gives undefined if the element is absent, so a test can expect a text and its absence in the
 * same way.
 */
const text = (testId: string) => screen.queryByTestId(testId)?.textContent

beforeEach(() => hold('guest', 7400))
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

// An unknown tab name falls back to the packs, and `from` must survive each change of the tab.
it('stores the tab in the URL, and Back leaves the store', async () => {
  const router = openStore('/store?tab=else&from=29')
  expect(screen.getByTestId('store-board').dataset.activeTab).toBe('packs')
  fireEvent.click(screen.getByTestId('store-tab-free'))
  expect(router.state.location.search).toBe('?tab=free&from=29')
  fireEvent.click(screen.getByTestId('store-tab-packs'))
  expect(router.state.location.search).toBe('?from=29')
  // Both clicks on tabs replaced the current history entry. If they had added entries, one step
  // back would reach `?tab=free` instead of the lobby.
  await act(() => router.navigate(-1))
  expect(router.state.location.pathname).toBe('/lobby')
})

it.each([
  ['guest', 7400, 'Your balance 7,400 🪙 · Sign in to enter', '7,400'],
  ['signed-server', 4999, 'Your balance 4,999 🪙 · 1 entry available', '4,999'],
  ['signed-loading', 0, undefined, '—'],
  ['signed-error', 0, undefined, '—'],
] as const)('shows the value of the wallet in state %s with %d coins', (durability, coins, balance, figure) => {
  // Fixes the date before the last cup, because the texts depend on it. Faking just `Date` leaves
  // the real timers running.
  vi.useFakeTimers({ now: Date.parse('2026-06-14T12:00Z'), toFake: ['Date'] })
  hold(durability, coins)
  openStore()
  expect(text('store-entries-available')).toBe(balance)
  expect(text('store-coin-hud-value')).toBe(figure)
  expect(text('store-value-anchor')).toContain(`${formatCount(CUP_ENTRY_COINS)} coins/player`)
})

it('does not mention tournaments as a use of coins after the last cup', () => {
  vi.useFakeTimers({ now: Date.parse('2026-06-30T00:00Z'), toFake: ['Date'] })
  hold('signed-server', 4999)
  openStore()
  expect(text('store-entries-available')).toBe('Your balance 4,999 🪙')
  expect(text('store-bundles-section')).not.toMatch(/tournament|event|cup/i)
})

it('marks every bundle as not for sale', () => {
  openStore()
  for (const { id } of COIN_BUNDLES) {
    const price = screen.getByTestId(`store-paid-${id}-cta`)
    expect(price.hasAttribute('disabled')).toBe(true)
    expect(price.textContent).toBe('Play price unavailable in browser')
  }
  // Also catches a link or an enabled button that does not belong to a known bundle.
  expect(screen.getByTestId('store-paid-grid').querySelector('button:enabled, a')).toBeNull()
})

it('links to the page where the daily coins are claimed', async () => {
  const router = openStore('/store?tab=free')
  fireEvent.click(screen.getByTestId('store-daily-card-cta'))
  await waitFor(() =>
    expect(router.state.location.pathname + router.state.location.search).toBe('/progression?focus=daily'),
  )
})

// The second row has status 200, like a host that answers a missing file with a web page. The
// status alone therefore does not prove that the file exists; the content type counts too.
it.each([
  ['missing', new Response(null, { status: 404 }), false],
  ['replaced with an HTML page', new Response('', { headers: { 'content-type': 'text/html' } }), false],
  ['there', new Response('', { headers: { 'content-type': 'application/octet-stream' } }), true],
])('offers the app only if its file is %s', async (_case, result, isHandedOut) => {
  vi.stubGlobal('fetch', async () => result)
  const assign = vi.spyOn(window.location, 'assign').mockImplementation(() => {})
  openStore('/store?tab=free')
  fireEvent.click(screen.getByTestId('store-watch-card-cta'))
  // Each case first waits for its visible result. Without waiting for the toast, the count below
  // could be checked before the fetch has ended, and would pass too early.
  if (isHandedOut) await waitFor(() => expect(assign).toHaveBeenCalledWith('/releases/velmora304-release-latest.aab'))
  else await screen.findByTestId('store-watch-card-cta-toast')
  expect(assign).toHaveBeenCalledTimes(isHandedOut ? 1 : 0)
})

describe('in the phone app', () => {
  // The async variant also runs pending promises between timers, and `act` applies the state
  // updates. `pass(0)` therefore lets a chain of promises finish without moving the clock.
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
  const cta = () => text('store-watch-card-cta')
  const watch = async () => {
    fireEvent.click(screen.getByTestId('store-watch-card-cta'))
    await pass(0)
  }
  // A bridge whose rewarded ad is watched to the end at once, so the tests depend on the server's
  // reply alone. Each call makes a new spy with its own count of calls.
  const phone = () => {
    const bridge = new AdMobBridge({ platform: 'android', plugin: {}, rewardedBridge: () => true })
    const watchedAd = { transactionId: 'cl:a:b:c', amount: 1, currency: 'coins', adUnitId: 'unit' }
    vi.spyOn(bridge, 'showRewardedAd').mockResolvedValue({ status: 'rewarded', ...watchedAd })
    return bridge
  }
  // `useStoreAd` offers ads only if the flags are on. The query goes into the real window URL,
  // because the memory router does not touch it, and must be there before the page renders.
  beforeEach(() => {
    vi.useFakeTimers()
    player.flags = true
    window.history.replaceState(null, '', '?proof=native')
  })
  afterEach(() => {
    player.flags = false
    window.history.replaceState(null, '', '/')
  })

  it('an ad pays the amount from the server, and the next one waits for the cooldown, even after leaving the store', async () => {
    // Shortly before midnight, the daily count would reset during the cooldown.
    vi.setSystemTime('2026-03-02T10:00:00Z')
    hold('signed-server', 100, 'ana')
    openStore('/store?tab=free', phone())
    expect([cta(), text('store-watch-card-pill')]).toEqual(['Watch +100', '0/5'])
    player.reply = { status: 'granted', grants_today: 3, coins_balance: 200, cooldown_seconds_remaining: 300 }
    await watch()
    expect(cta()).toBe('+100 coins!')
    expect(applyServerWallet).toHaveBeenCalledWith({ coins: 200 })
    // The cooldown was stored as an end time 300 s after the reply. Once the granted text has had
    // its time, the card counts down what is left: 300 - 10 = 290 s.
    await pass(10_000)
    expect(cta()).toBe('Next in 290s')
    // Unmounting discards the state of the page, so the reopened store can know the cooldown only
    // from the stored reply.
    cleanup()
    openStore('/store?tab=free', phone())
    expect(cta()).toBe('Next in 290s')
    await pass(290_000)
    expect([cta(), text('store-watch-card-pill')]).toEqual(['Watch +100', '3/5'])
    // This reply has no cooldown. After the granted text, `offerFor` finds 5 of 5 ads paid and
    // returns `cap_reached`.
    player.reply = { status: 'granted', grants_today: 5 }
    await watch()
    await pass(2500)
    expect([cta(), text('store-watch-card-pill')]).toEqual(['5/5 today', 'Max today'])
    // The stored date is now older than today, so `offerFor` counts 0 paid ads.
    await pass(24 * 3600_000)
    expect([cta(), text('store-watch-card-pill')], 'the next day').toEqual(['Watch +100', '0/5'])
  })

  it.each([
    ['still open', false],
    ['reopened', true],
  ])(
    'in a store page that is %s the cooldown continues after midnight, while the daily count resets',
    async (_, isNew) => {
      vi.setSystemTime('2026-03-02T23:58:00Z')
      // The stored reply is not cleared between tests. Different players keep one case from
      // starting with the cooldown of the other, since a record of another owner is ignored.
      hold('signed-server', 100, isNew ? 'eve' : 'fay')
      player.reply = { status: 'granted', grants_today: 3, cooldown_seconds_remaining: 300 }
      openStore('/store?tab=free', phone())
      await watch()
      if (isNew) cleanup()
      // The cooldown runs from 23:58 to 00:03 UTC. After 180 s it is 00:01, so 120 s remain, and
      // the count of 3 already belongs to yesterday.
      await pass(180_000)
      if (isNew) openStore('/store?tab=free', phone())
      expect(cta()).toBe('Next in 120s')
      await pass(120_000)
      expect([cta(), text('store-watch-card-pill')]).toEqual(['Watch +100', '0/5'])
    },
  )

  it('an error shows its reason, and can be retried', async () => {
    hold('signed-server', 100, 'ben')
    // `killed` is none of the statuses that `applyReply` accepts, so nothing is stored and the
    // status itself becomes the reason.
    player.reply = { status: 'killed' }
    openStore('/store?tab=free', phone())
    await watch()
    expect(screen.getByText('Verification: killed.')).toBeTruthy()
    expect(screen.getByTestId('store-watch-card-cta').hasAttribute('disabled')).toBe(false)
  })

  it('an ad that the server has not confirmed before the app was closed is paid when the store opens again', async () => {
    hold('signed-server', 100, 'gus')
    // Without an answer the watched ad stays unconfirmed, and the card offers a retry.
    player.reply = null
    openStore('/store?tab=free', phone())
    await watch()
    expect(cta()).toBe('Tap to retry')
    cleanup()
    player.reply = { status: 'granted', grants_today: 1, coins_balance: 200 }
    const bridge = phone()
    openStore('/store?tab=free', bridge)
    // There is no click here: the effect in `useStoreAd` finds the unconfirmed ad and verifies it.
    // The new bridge's spy proves that no second ad was shown.
    await pass(0)
    expect(cta()).toBe('+100 coins!')
    expect(bridge.showRewardedAd).not.toHaveBeenCalled()
  })

  // The outer `beforeEach` has set a guest, who has no user id, so no ad can be offered although
  // the flags are on.
  it('the card is locked for guests', () => {
    openStore('/store?tab=free', phone())
    expect(screen.getByTestId('store-watch-card').dataset.state).toBe('coming-soon')
  })
})
