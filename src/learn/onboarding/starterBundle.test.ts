// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { STARTER_BUNDLE_COINS as BUNDLE } from '../../economy/catalogues/prices'

type Connection = 'ok' | 'request lost' | 'response lost' | 'no response'

/** A backend that pays the bundle once. */
const server = vi.hoisted(() => ({
  user: null as { id: string } | null,
  connection: 'ok' as Connection,
  isPaid: false,
  coins: 3000,
}))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: { getSnapshot: () => ({ status: server.user ? 'authenticated' : 'anonymous', user: server.user }) },
  onSignOut: () => {},
}))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    async rpc() {
      const { connection } = server
      if (connection === 'no response') return new Promise(() => {})
      const reason = server.isPaid ? 'already_granted' : 'granted'
      if (connection !== 'request lost' && !server.isPaid) {
        server.coins += BUNDLE
        server.isPaid = true
      }
      if (connection !== 'ok') throw new TypeError('Failed to fetch')
      return { data: [{ reason }], error: null }
    },
  }),
}))

/** Loads the modules again, as after a page reload. Only the stored data remains. */
async function openPage() {
  vi.resetModules()
  const { progressionActions } = await import('../../economy/progression/progressionActions')
  const { loadProgressionState } = await import('../../economy/progression/progressionRecord')
  const { applyWallet } = await import('../../economy/progression/walletCoinSync')
  const { claimStarterBundle, grantStarterBundle } = await import('./starterBundle')
  return {
    claim: () => claimStarterBundle(progressionActions),
    /** Requests a bundle that was missing when the page asked the backend. */
    retryAfterOldStatus: () => grantStarterBundle('ana'),
    /** Requests a bundle that is still missing, as on each visit. */
    retry: async () => server.isPaid || (await grantStarterBundle('ana')),
    grantCoins: (coins: number) => progressionActions.grantBundle({ coins }),
    coinsAfterSync() {
      if (server.user) applyWallet({ coins: server.coins, xp: 100 })
      return loadProgressionState().velmoraCoins
    },
    ownsCardBack: () => loadProgressionState().ownedCardBacks.includes('back_crimson_lacquer'),
  }
}

/** Waits for the request, but not for a response that never arrives. */
const withinMoments = (request: Promise<unknown>) =>
  Promise.race([request, new Promise((resolve) => setTimeout(resolve, 20))])

beforeEach(() => {
  localStorage.clear()
  Object.assign(server, { user: { id: 'ana' }, connection: 'ok', isPaid: false, coins: 3000 })
})

it.each(['ok', 'request lost', 'response lost', 'no response'] as const)(
  'an account receives the bundle once, and so does its device: %s',
  async (connection) => {
    const page = await openPage()
    expect(page.coinsAfterSync()).toBe(3000)
    server.connection = connection
    await withinMoments(page.claim())
    server.connection = 'ok'
    expect(page.coinsAfterSync()).toBe(server.coins)
    const nextVisit = await openPage()
    expect(nextVisit.coinsAfterSync()).toBe(server.coins)
    await nextVisit.retry()
    expect([nextVisit.coinsAfterSync(), nextVisit.ownsCardBack()]).toEqual([3000 + BUNDLE, true])
  },
)

it.each(['ok', 'request lost', 'response lost', 'no response'] as const)(
  'a guest receives the bundle once, also after signing up: %s',
  async (connection) => {
    server.user = null
    const page = await openPage()
    page.grantCoins(2000)
    for (let n = 0; n < 2; n++) await page.claim()
    expect(page.coinsAfterSync()).toBe(2000 + BUNDLE)

    server.user = { id: 'ana' }
    server.connection = connection
    await withinMoments(page.retry())
    server.connection = 'ok'
    expect(page.coinsAfterSync()).toBe(2000 + server.coins)
    const nextVisit = await openPage()
    await nextVisit.retry()
    expect(nextVisit.coinsAfterSync()).toBe(2000 + 3000 + BUNDLE)
  },
)

it('an account that claims the bundle while the page is asking whether it is missing keeps its coins', async () => {
  const page = await openPage()
  page.coinsAfterSync()
  await page.claim()
  await page.retryAfterOldStatus()
  expect(page.coinsAfterSync()).toBe(3000 + BUNDLE)
})

it('gives the next player nothing if the response arrives after a sign-out', async () => {
  const page = await openPage()
  const claim = page.claim()
  await Promise.resolve()
  server.user = { id: 'ben' }
  expect(await claim).toMatchObject({ granted: false, unlockedItems: [] })
  server.user = null
  expect(page.coinsAfterSync()).toBe(0)
})
