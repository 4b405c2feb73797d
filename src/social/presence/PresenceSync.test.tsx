// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { fetchHasFriends } from './hasFriends'
import { PresenceSync } from './PresenceSync'
import { joinPresence } from './presenceStore'

vi.mock('../../accounts/session/useAuth', () => ({ useAuth: () => ({ status: 'authenticated', user: { id: 'ann' } }) }))
vi.mock('./hasFriends', () => ({ fetchHasFriends: vi.fn() }))
vi.mock('./presenceStore', () => ({ joinPresence: vi.fn(), leavePresence: vi.fn() }))
afterEach(cleanup)

test.each([
  [true, ['lobby', 'friends', 'game']],
  [false, ['friends', 'game']],
])('a player (has friends: %s) joins the presence channel on %j', async (value, places) => {
  vi.mocked(joinPresence).mockClear()
  vi.mocked(fetchHasFriends).mockResolvedValue({ ok: true, value })
  const router = createMemoryRouter([{ path: '*', element: <PresenceSync /> }], { initialEntries: ['/lobby'] })
  await act(async () => void render(<RouterProvider router={router} />))
  for (const path of ['/friends', '/game']) await act(() => router.navigate(path))
  expect(vi.mocked(joinPresence).mock.calls).toEqual(places.map((place) => ['ann', place]))
})
