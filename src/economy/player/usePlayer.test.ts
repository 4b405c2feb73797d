// @vitest-environment happy-dom
import { cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { usePlayer } from './usePlayer'

/**
 * Hoisted because `vi.mock` factories run before ordinary constants of the module exist. The test
 * changes `status` on this shared object to move through the sign-in states.
 */
const auth = vi.hoisted(() => ({ status: 'loading', user: null }))
vi.mock('../../accounts/session/authStore', () => {
  // Each call copies the current values. `subscribe` never reports a change, so the test has to
  // call `rerender` after each new status.
  const getSnapshot = () => ({ ...auth })
  return { authStore: { getSnapshot, subscribe: () => () => {} }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})

beforeEach(() => localStorage.clear())
afterEach(cleanup)

test('a player stays signed in while the session is renewed, and becomes a guest when it is lost', () => {
  const user = { id: 'u1', email: 'mira@example.com', user_metadata: { chosen_name: 'Mira' } }
  // The store still has no user, so the expected id and the name must come from this stored
  // session.
  localStorage.setItem('sb-local-auth-token', JSON.stringify({ access_token: 'old', user }))
  const page = renderHook(() => usePlayer())
  expect(page.result.current).toMatchObject({
    identity: { kind: 'unknown', expectedId: 'u1' },
    name: 'Mira',
    handle: '@mira',
    coins: null,
  })
  auth.status = 'timeout'
  page.rerender()
  expect(page.result.current).toMatchObject({ identity: { kind: 'unknown' }, name: 'Mira', coins: null })
  // Unlike `timeout`, this status ends the wait: the player becomes a guest, although the test
  // leaves the stored session in place.
  auth.status = 'anonymous'
  page.rerender()
  expect(page.result.current).toMatchObject({ identity: { kind: 'guest' }, handle: '@guest' })
})
