// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { guestDisplayName, loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { saveFinishedMatch } from '../../game29/handOff/finishedMatches'
import { KestaniDailyWheelPage } from './KestaniDailyWheelPage'
import { KestaniFriendsPage } from './KestaniFriendsPage'
import { KestaniLeaderboardsPage } from './KestaniLeaderboardsPage'
import { KestaniProfilePage } from './KestaniProfilePage'
import { KestaniRankedPage } from './KestaniRankedPage'

/** A fake backend that counts reported matches, and can be offline. */
const backend = vi.hoisted(() => ({ isReached: false, lostRequests: 0, matches: 0 }))
// Vitest moves `vi.mock` above the imports, so the factory can only use outer values that come
// from `vi.hoisted`. Spreading the original module keeps its other exports real.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => {
    // The count is read when the client is requested, not when a query runs. A client obtained
    // before a match is reported keeps returning the old totals.
    const { matches } = backend
    const details = { total_wins: matches, total_matches: matches }
    const rating = { total_hands_played: 9, rating_mu: 25, rating_sigma: 8 }
    const rows = { limit: async () => ({ data: [{ ...details, ...rating }], error: null }) }
    return {
      rpc: async (name: string) => {
        if (!backend.isReached) {
          backend.lostRequests += 1
          // A lost request is returned as an `error` value and not thrown, so the caller has to
          // look at the result.
          return { data: null, error: { message: 'TypeError: Failed to fetch', code: '' } }
        }
        // Only this procedure raises the count. Any other name gets the same leaderboard row
        // without a side effect.
        if (name === 'kestani29_close_match_v1') backend.matches += 1
        return { data: [{ rank: 1, user_id: 'ana', display_name: 'Ana', ...details }], error: null }
      },
      from: () => ({ select: () => rows }),
    }
  },
}))
const NAMES = { name: 'Of her provider', chosen_name: 'Anwesha' }
/**
 * One shared object: the tests replace its `user_metadata`, and the mocked session below shows the
 * change.
 */
const ana = vi.hoisted(() => ({ id: 'ana', email: 'zenobia.p@example.com', user_metadata: {} }))
vi.mock('../../accounts/session/authStore', () => {
  const state = { status: 'authenticated', user: ana }
  const getSnapshot = () => state
  return { authStore: { getSnapshot, subscribe: () => () => {} }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  // Returns the snapshot without subscribing, so a change of the user does not render a page
  // again. Tests must set the metadata before they render.
  return { useAuth: authStore.getSnapshot }
})

beforeEach(() => {
  localStorage.clear()
  // Changes the object in place, because the mocked backend holds a reference to it.
  Object.assign(backend, { isReached: false, lostRequests: 0, matches: 0 })
  // Restores the names, which the last test of the file removes.
  ana.user_metadata = NAMES
})
afterEach(cleanup)

test.each<[string, ComponentType, string]>([
  ['ladder', KestaniRankedPage, 'Placement 1 / 5'],
  ['leaderboard', KestaniLeaderboardsPage, '1 match'],
  ['card of the leaderboard', KestaniLeaderboardsPage, 'You hold place 1.'],
])('the %s includes a match that could not be reported before', async (_, Page, text) => {
  const lifePoints = { A: 4, B: 0 }
  // The backend is still offline, so this report fails. Waiting for the lost request makes sure
  // that the attempt is over before the backend comes back.
  saveFinishedMatch('ana', { matchSeed: 29, matchId: 'record-1', winner: 'A', hands: 3, lifePoints })
  await vi.waitFor(() => expect(backend.lostRequests).toBe(1))
  backend.isReached = true
  // Nothing is saved a second time, so the expected text can only appear if the waiting match is
  // reported after the connection returns.
  render(<Page />, { wrapper: MemoryRouter })
  expect(await screen.findByText(text)).toBeTruthy()
})

test.each<[string, ComponentType]>([
  ['profile', KestaniProfilePage],
  ['friends page', KestaniFriendsPage],
  ['wheel', KestaniDailyWheelPage],
])('the %s shows the player’s chosen name', (_, Page) => {
  const { container } = render(<Page />, { wrapper: MemoryRouter })
  expect(container.textContent).toContain('Anwesha')
  // The word occurs only in `name`, so this shows that `chosen_name` replaces that name and is not
  // merely added to it.
  expect(container.textContent).not.toContain('provider')
})

test.each<[string, ComponentType]>([
  ['friends page', KestaniFriendsPage],
  ['wheel', KestaniDailyWheelPage],
])('the %s does not derive a name from the e-mail address', (_, Page) => {
  // Without any name in the metadata, the pages must fall back to the guest's display name,
  // although the user is signed in.
  ana.user_metadata = {}
  const { container } = render(<Page />, { wrapper: MemoryRouter })
  expect(container.textContent).toContain(guestDisplayName(loadOrCreateGuestIdentity()))
  // Ignores case, because a name derived from the address could be capitalized.
  expect(container.textContent).not.toMatch(/zenobia/i)
})
