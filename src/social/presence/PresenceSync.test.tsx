// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { fetchHasFriends } from './hasFriends'
import { PresenceSync } from './PresenceSync'
import { joinPresence } from './presenceStore'

// Vitest moves these mocks above the imports, so PresenceSync gets the signed-in player "ann" and
// no request leaves the test.
vi.mock('../../accounts/session/useAuth', () => ({ useAuth: () => ({ status: 'authenticated', user: { id: 'ann' } }) }))
vi.mock('./hasFriends', () => ({ fetchHasFriends: vi.fn() }))
vi.mock('./presenceStore', () => ({ joinPresence: vi.fn(), leavePresence: vi.fn() }))
afterEach(cleanup)

const noResponse = { ok: false, reason: 'network', error: { message: 'Failed to fetch' } } as const

test.each([
  ['with friends', { ok: true, value: true } as const, ['lobby', 'friends', 'game']],
  ['without friends', { ok: true, value: false } as const, ['friends', 'game']],
  ['whose friends could not be loaded', noResponse, ['lobby', 'friends', 'game']],
])('a player %s joins the presence channel', async (_, response, places) => {
  // The cases share one mock, so calls from the previous case would otherwise count in the
  // comparison below.
  vi.mocked(joinPresence).mockClear()
  vi.mocked(fetchHasFriends).mockResolvedValue(response)
  const router = createMemoryRouter([{ path: '*', element: <PresenceSync /> }], { initialEntries: ['/lobby'] })
  await act(async () => void render(<RouterProvider router={router} />))
  // Each navigation has its own act, so the effects run for each path. Without friends, "/lobby"
  // joins nothing and "/friends" joins. The joined id then stays in state, so "/game" is also
  // published although the player still has no friends.
  for (const path of ['/friends', '/game']) await act(() => router.navigate(path))
  expect(vi.mocked(joinPresence).mock.calls).toEqual(places.map((place) => ['ann', place]))
})
