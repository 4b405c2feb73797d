// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { GUEST_STARTER_COINS } from '../catalogues/prices'
import { isDeckOwned } from '../decks/deckStore'
import { progressionActions } from '../progression/progressionActions'
import { loadProgressionState } from '../progression/progressionRecord'
import { DecksPage } from './DecksPage'

const session = vi.hoisted(() => ({
  auth: { status: 'loading', user: null as { id: string } | null },
  listeners: new Set<() => void>(),
  asked: [] as string[],
  /** Delays the response to a purchase. */
  purchase: Promise.resolve(),
}))
vi.mock('../../accounts/session/authStore', () => {
  const getSnapshot = () => session.auth
  const subscribe = (listener: () => void) => {
    session.listeners.add(listener)
    return () => session.listeners.delete(listener)
  }
  return { authStore: { getSnapshot, subscribe }, onSignOut: () => {} }
})
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string) => {
      session.asked.push(name)
      if (name === 'unlock_deck_v1') await session.purchase
      if (name === 'get_my_decks') return { data: { owned_ids: [] }, error: null }
      const balances = { coins_balance: 9000, gems_balance: 0, xp_total: 0, trophies_balance: 0 }
      return { data: { ok: true, reason: 'ok', coins_balance_after: 7000, ...balances }, error: null }
    },
  }),
}))

const setSession = (status: string, id?: string) =>
  act(async () => {
    session.auth = { status, user: id ? { id } : null }
    for (const listener of session.listeners) listener()
  })
const coins = () => loadProgressionState().velmoraCoins
const unlockButtons = () => screen.getAllByTestId<HTMLButtonElement>(/^deck-unlock-/)

beforeEach(async () => {
  localStorage.clear()
  localStorage.setItem('sb-x-auth-token', JSON.stringify({ user: { id: 'ana' } }))
  Object.assign(session, { auth: { status: 'loading', user: null }, asked: [] })
  progressionActions.grantBundle({ coins: 50_000 })
  render(<DecksPage />, { wrapper: MemoryRouter })
})
afterEach(cleanup)

test.each(['loading', 'timeout', 'error'])(
  'a deck clicked while the session is "%s" is bought once the account is confirmed',
  async (status) => {
    await setSession(status)
    const [offer] = unlockButtons()
    const id = offer.dataset.testid?.replace('deck-unlock-', '') ?? ''
    expect(screen.getByTestId('decks-coin-balance').textContent).toContain('—')
    fireEvent.click(offer)
    expect([offer.textContent, offer.disabled]).toEqual(['One moment…', true])
    expect([coins(), isDeckOwned(id), session.asked]).toEqual([50_000, false, []])
    await setSession('authenticated', 'ana')
    await vi.waitFor(() => expect(isDeckOwned(id)).toBe(true))
    expect(session.asked).toContain('unlock_deck_v1')
  },
)

test('a purchase started for an account does not continue as a guest', async () => {
  fireEvent.click(unlockButtons()[0])
  localStorage.removeItem('sb-x-auth-token')
  await setSession('anonymous')
  expect(unlockButtons()[0].disabled).toBe(false)
  await vi.waitFor(() => expect(coins()).toBe(50_000 + GUEST_STARTER_COINS))
})

test('a purchase that ends after a sign-out gives the next player nothing', async () => {
  await setSession('authenticated', 'ana')
  let respond = () => {}
  session.purchase = new Promise((resolve) => {
    respond = resolve
  })
  const [offer] = unlockButtons()
  fireEvent.click(offer)
  await vi.waitFor(() => expect(session.asked).toContain('unlock_deck_v1'))
  await setSession('authenticated', 'ben')
  await act(async () => respond())
  expect(isDeckOwned(offer.dataset.testid?.replace('deck-unlock-', '') ?? '')).toBe(false)
})

test('a purchase that has timed out is not made later', async () => {
  vi.useFakeTimers()
  fireEvent.click(unlockButtons()[0])
  await act(async () => vi.advanceTimersByTime(10_000))
  vi.useRealTimers()
  expect([unlockButtons()[0].textContent, unlockButtons()[0].disabled]).toEqual(['No answer. Try again', false])
  await setSession('authenticated', 'ana')
  expect(session.asked).not.toContain('unlock_deck_v1')
})
