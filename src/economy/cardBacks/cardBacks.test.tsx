// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isCardBackOwned, readActiveCardBackId } from '../../cardart/cardBackStore'
import { formatCount } from '../../shell/texts/numberTexts'
import { findCosmetic } from '../catalogues/cosmetics'
import { GUEST_STARTER_COINS } from '../catalogues/prices'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { CardBackCollection } from './CardBackCollection'
import { buyCardBack } from './cardBackActions'
import { equipCardBack, getMyCardBacks, unlockCardBack } from './cardBackService'

/** A fake server with an account and its wallet. It can process a request and lose the response. */
const server = vi.hoisted(() => ({
  user: null as { id: string } | null,
  coins: 0,
  owned: [] as string[],
  keys: [] as unknown[],
  isAnswerLost: false,
  isSessionOver: false,
  equipped: null as string | null,
  /** Confirms the session. While this function is set, the session is still being renewed. */
  confirm: null as (() => void) | null,
}))
// The session is computed from the server object at each call, so a test switches the player
// simply by assigning another user.
vi.mock('../../accounts/session/authStore', () => {
  const session = () =>
    server.confirm
      ? { status: 'loading', user: null }
      : { status: server.user ? 'authenticated' : 'anonymous', user: server.user }
  const subscribe = (listener: () => void) => {
    // Subscribing replaces the confirm function with one that informs the subscriber. A test that
    // wants a session under renewal first sets an empty function, which makes the status loading
    // until the real one is called.
    server.confirm = () => {
      // This has to come before the listener, which would otherwise still read a loading session.
      server.confirm = null
      listener()
    }
    return () => {}
  }
  return { authStore: { getSnapshot: session, subscribe }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    // The function is async, so an error thrown by the fake procedure arrives as a rejected
    // promise, like a lost connection.
    rpc: async (name: string, args: Record<string, unknown>) => ({ data: callProcedure(name, args) }),
  }),
}))

function callProcedure(name: string, args: Record<string, unknown>) {
  const id = String(args.p_back_id)
  const isOwned = server.owned.includes(id)
  if (name === 'init_signed_in_wallet_v1')
    return { coins_balance: server.coins, gems_balance: 0, xp_total: 0, trophies_balance: 0 }
  if (name === 'get_my_card_backs' && server.isAnswerLost) throw new TypeError('Failed to fetch')
  if (name === 'get_my_card_backs') return { owned_ids: server.owned, equipped_id: server.equipped }
  if (name === 'equip_card_back_v1') {
    // Here the error comes before anything is saved, so the request never took effect. For a
    // purchase it comes after the payment.
    if (server.isAnswerLost) throw new TypeError('Failed to fetch')
    if (server.isSessionOver) return { ok: false, reason: 'unauthenticated' }
    if (isOwned) server.equipped = id
    return { ok: isOwned, reason: isOwned ? 'ok' : 'not_owned' }
  }
  // All other procedure names are treated as a purchase. The key is recorded before any check, so
  // refused and repeated attempts are included as well.
  server.keys.push(args.p_idempotency_key)
  if (!isOwned && server.coins < Number(args.p_expected_price)) return { ok: false, reason: 'insufficient_balance' }
  // The fake prevents a second payment by looking at ownership, not at the key. A repeated
  // purchase therefore succeeds even with 0 coins, and the keys are left for the tests to compare.
  if (!isOwned) {
    server.coins -= Number(args.p_expected_price)
    server.owned.push(id)
  }
  // The coins are already gone and the card back is owned at this point, so only the response is
  // lost.
  if (server.isAnswerLost) throw new TypeError('Failed to fetch')
  return { ok: true, reason: isOwned ? 'already_processed' : 'ok', coins_balance_after: server.coins }
}

let visits = 0
const priceOf = (id: string) => findCosmetic(id)?.unlockCost ?? 0

/**
 * Waits until the wallet's coins are displayed, so that a test does not press a button before the
 * balance is known. The compact layout has no coin display and returns at once.
 */
async function openVault(compact?: boolean) {
  render(
    <MemoryRouter>
      <CardBackCollection compact={compact} />
    </MemoryRouter>,
  )
  if (compact) return
  const coins = screen.getByTestId('card-back-coin-balance')
  await vi.waitFor(() => expect(coins.textContent).toContain(server.user ? formatCount(server.coins) : '0'))
}

const openTile = (id: string) => fireEvent.click(screen.getByTestId(`card-back-tile-${id}`))
const press = (id: string) => fireEvent.click(screen.getByTestId(id))

beforeEach(() => {
  localStorage.clear()
  // Each test gets a new account id, so nothing that is remembered per account carries over from
  // the previous test.
  Object.assign(server, { user: { id: `player ${++visits}` }, coins: 4000, owned: [], keys: [], isAnswerLost: false })
  Object.assign(server, { equipped: null, confirm: null, isSessionOver: false })
})
afterEach(cleanup)

test('a purchase whose response was lost is paid only once after a retry', async () => {
  // The wallet holds exactly the price, so the retry can only succeed because the server already
  // counts the card back as owned.
  server.coins = priceOf('back_gold_trim')
  await openVault()
  openTile('back_gold_trim')
  server.isAnswerLost = true
  press('card-back-unlock')
  expect((await screen.findByRole('alert')).textContent).toContain('No connection')
  server.isAnswerLost = false
  press('card-back-unlock')
  await screen.findByTestId('card-back-equipped')
  // Both attempts must have sent the same idempotency key, which reduces the set to one entry.
  expect(new Set(server.keys).size).toBe(1)
  await vi.waitFor(() => expect([server.coins, loadProgressionState().velmoraCoins]).toEqual([0, 0]))
  expect([readActiveCardBackId(), loadProgressionState().selectedCardBack]).toEqual([
    'back_gold_trim',
    'back_gold_trim',
  ])
  expect((await screen.findByTestId('card-back-coin-balance')).textContent).toContain('0')
})

test('a purchase that ends after a sign-out gives the next player nothing', async () => {
  const purchase = buyCardBack(server.user?.id ?? '', 'back_gold_trim', priceOf('back_gold_trim'))
  // The purchase has not been awaited yet, so the player changes while it is under way. The
  // account that paid keeps the card back, but the device must not grant or equip it for the next
  // player.
  server.user = { id: 'brother' }
  await purchase
  expect(server.owned).toEqual(['back_gold_trim'])
  expect([isCardBackOwned('back_gold_trim'), readActiveCardBackId()]).toEqual([false, 'back_classic'])
})

test('a purchase without a retry is found on the next visit', async () => {
  await openVault()
  openTile('back_royal')
  server.isAnswerLost = true
  press('card-back-unlock')
  await screen.findByRole('alert')
  // Removing the page and rendering it again stands for a new visit. The storage is kept, and with
  // it the key of the unconfirmed purchase, which is how the listing is recognised as its
  // completion.
  cleanup()
  server.isAnswerLost = false
  await openVault()
  await vi.waitFor(() => expect(screen.getByTestId('card-back-tile-back_royal').dataset.owned).toBe('true'))
  await vi.waitFor(() => expect(loadProgressionState().velmoraCoins).toBe(4000 - priceOf('back_royal')))
  // A purchase completed in this way is granted but not equipped, so the earlier choice stays.
  expect(loadProgressionState()).toMatchObject({ selectedCardBack: 'back_classic' })
  expect(loadProgressionState().ownedCardBacks).toContain('back_royal')
})

test('a purchase whose response was lost appears once the connection is back', async () => {
  server.coins = priceOf('back_royal')
  await openVault()
  openTile('back_royal')
  server.isAnswerLost = true
  press('card-back-unlock')
  await screen.findByRole('alert')
  server.isAnswerLost = false
  // The page is not rendered anew here, so the event alone has to make it load the listing again.
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(screen.getByTestId('card-back-tile-back_royal').dataset.owned).toBe('true'))
  // The balance is now 0, so the dialog would report missing coins if it did not know about the
  // ownership. The old error has to disappear too.
  expect([screen.queryByTestId('card-back-short'), screen.queryByRole('alert')]).toEqual([null, null])
})

test('after a purchase whose response was lost, the page shows the coins that are left', async () => {
  await openVault()
  openTile('back_royal')
  server.isAnswerLost = true
  press('card-back-unlock')
  // The response may only be restored after the server has taken the payment. Otherwise the
  // purchase could succeed normally and the test would not cover a lost response.
  await vi.waitFor(() => expect(server.owned).toContain('back_royal'))
  server.isAnswerLost = false
  await vi.waitFor(() =>
    expect(screen.getByTestId('card-back-coin-balance').textContent).toContain(formatCount(server.coins)),
  )
})

test('a guest pays nothing for a card back that the device cannot store', async () => {
  server.user = null
  render(<CardBackCollection />)
  // The starter coins have to be stored first, because a guest's purchase is checked against the
  // local progress.
  await vi.waitFor(() => expect(loadProgressionState().velmoraCoins).toBe(GUEST_STARTER_COINS))
  openTile('back_crimson_lacquer')
  // The storage disappears only after the page has loaded, so the failure hits the purchase
  // itself. Storing the card back comes before the payment, which is why the coins must be
  // unchanged afterwards.
  vi.stubGlobal('localStorage', undefined)
  press('card-back-unlock')
  expect((await screen.findByRole('alert')).textContent).toContain('could not store')
  vi.unstubAllGlobals()
  expect(loadProgressionState().velmoraCoins).toBe(GUEST_STARTER_COINS)
})

test('a purchase paid by the account does not reduce the coins on the device', async () => {
  await openVault()
  openTile('back_crimson_lacquer')
  // Resets the progress on the device while the account still has 4,000 coins, so the expected
  // amount has to come from the account's balance.
  progressionActions.reset()
  press('card-back-unlock')
  await screen.findByTestId('card-back-equipped')
  await vi.waitFor(() => expect(loadProgressionState().velmoraCoins).toBe(4000 - priceOf('back_crimson_lacquer')))
})

test.each(['being renewed', 'offline', 'expired without notice'])(
  'an equipped card back stays equipped, and is saved to the account later: the session is %s',
  async (trouble) => {
    server.owned = ['back_kolam', 'back_royal']
    server.equipped = 'back_royal'
    await openVault()
    await vi.waitFor(() => expect(readActiveCardBackId()).toBe('back_royal'))
    // The empty function only makes the session count as loading. Waiting for the identity then
    // replaces it with the function that is called below to end the renewal.
    if (trouble === 'being renewed') server.confirm = () => {}
    else if (trouble === 'offline') server.isAnswerLost = true
    else server.isSessionOver = true
    openTile('back_kolam')
    press('card-back-equip')
    await screen.findByTestId('card-back-equipped')
    expect(server.equipped).toBe('back_royal')
    cleanup()
    server.isAnswerLost = server.isSessionOver = false
    server.confirm?.()
    await openVault()
    await vi.waitFor(() => expect(server.equipped).toBe('back_kolam'))
    // Lets outstanding promise callbacks run first, so that a late listing with the old card back
    // would be noticed by the last check.
    await new Promise((resolve) => setTimeout(resolve, 0))
    expect(readActiveCardBackId()).toBe('back_kolam')
  },
)

test('a free card back equipped as a guest stays equipped with a new account, and is saved to it', async () => {
  // Keeps the account from the setup, so that the guest can sign in with it later.
  const { user } = server
  server.user = null
  await openVault()
  openTile('back_emerald')
  press('card-back-equip')
  await screen.findByTestId('card-back-equipped')
  cleanup()
  Object.assign(server, { user, owned: ['back_emerald', 'back_night'] })
  await openVault()
  // The guest never had this card back, so its arrival shows that the account's listing has been
  // applied. Only then do the checks on the equipped card back mean anything.
  await vi.waitFor(() => expect(isCardBackOwned('back_night')).toBe(true))
  expect([readActiveCardBackId(), server.equipped]).toEqual(['back_emerald', 'back_emerald'])
})

test.each(['account', 'guest'])('a level reward can be equipped without the server: %s', async (identity) => {
  if (identity === 'guest') server.user = null
  // The reward exists only in the local progress. For the account the server answers not_owned,
  // which must not show up as an error, while a guest's choice is not sent at all.
  progressionActions.grantBundle({ items: ['back_kolam'] })
  await openVault(true)
  press('card-back-rarity-tab-heritage')
  openTile('back_kolam')
  press('card-back-equip')
  await screen.findByTestId('card-back-equipped')
  expect(screen.queryByRole('alert')).toBeNull()
  expect(readActiveCardBackId()).toBe('back_kolam')
})

test('a guest buys with the local balance, and sees how many coins are missing', async () => {
  await openVault()
  openTile('back_night')
  expect(screen.getByTestId('card-back-short').textContent).toContain(
    `You have 4,000 · Need ${formatCount(priceOf('back_night'))}`,
  )
  cleanup()
  server.user = null
  // Without this, the guest would start with the progress that the member left on the device.
  localStorage.clear()
  render(<CardBackCollection />)
  expect(screen.getByTestId('card-back-coin-balance').textContent).toBe(formatCount(GUEST_STARTER_COINS))
  await vi.waitFor(() => expect(loadProgressionState().velmoraCoins).toBe(GUEST_STARTER_COINS))
  openTile('back_crimson_lacquer')
  press('card-back-unlock')
  await screen.findByTestId('card-back-equipped')
  expect([screen.getByTestId('card-back-coin-balance').textContent, readActiveCardBackId()]).toEqual([
    formatCount(GUEST_STARTER_COINS - priceOf('back_crimson_lacquer')),
    'back_crimson_lacquer',
  ])
  // No key was recorded, so the guest's purchase did not reach the server.
  expect(server.keys).toEqual([])
})

const clientReturning = (data: unknown, error: unknown = null) => ({ rpc: async () => ({ data, error }) })

// The reply may be a row or a list with one row, a count may arrive as text, and a missing balance
// becomes 0. The reason toString must not match the method that every object inherits, and an
// empty list counts as a failed request.
test.each([
  [[{ ok: true, coins_balance_after: '2500' }], { ok: true, reason: 'ok', coinsBalanceAfter: 2500 }],
  [
    { ok: true, reason: 'starter_back_implicit' },
    { ok: true, reason: 'starter_back_implicit', coinsBalanceAfter: 0 },
  ],
  [
    { ok: false, reason: 'price_mismatch' },
    { ok: false, reason: 'price_mismatch' },
  ],
  [{ ok: false }, { ok: false, reason: 'network_error', message: 'Unexpected server reason: ' }],
  [
    { ok: false, reason: 'toString' },
    { ok: false, message: 'Unexpected server reason: toString' },
  ],
  [[], { ok: false, reason: 'network_error', message: 'unlock_card_back_v1 returned no row' }],
])('handles the purchase response %j', async (data, result) => {
  expect(await unlockCardBack('back_night', 8000, 'key', clientReturning(data))).toMatchObject(result)
})

test('technical database messages are not shown to players', async () => {
  // This error has a code and is replaced by a general text. The error without a code in the next
  // test keeps its message.
  const inside = clientReturning(null, { code: '23505', message: 'duplicate key value violates unique constraint "x"' })
  expect(await unlockCardBack('back_night', 8000, 'key', inside)).toMatchObject({
    reason: 'network_error',
    message: 'That did not work. Please try again.',
  })
})

test('unknown card backs are omitted, and error messages are kept', async () => {
  const strange = { owned_ids: ['back_night', 'back_of_2031', 7], equipped_id: 'back_of_2031' }
  expect(await getMyCardBacks(clientReturning(strange))).toEqual({
    ok: true,
    ownedIds: ['back_night'],
    equippedId: null,
  })
  expect(await equipCardBack('back_night', clientReturning(null, { message: 'Closed for repairs' }))).toMatchObject({
    ok: false,
    message: 'Closed for repairs',
  })
})

test('after a failed purchase the page shows the coins spent elsewhere', async () => {
  server.coins = priceOf('back_gold_trim')
  await openVault()
  openTile('back_gold_trim')
  // Stands for coins spent in another tab. The page still offers the purchase with the old
  // balance, and the server's refusal makes it load the wallet again.
  server.coins = 1000
  press('card-back-unlock')
  expect((await screen.findByRole('alert')).textContent).toContain('Not enough')
  await vi.waitFor(() => expect(screen.getByTestId('card-back-coin-balance').textContent).toContain('1,000'))
})
