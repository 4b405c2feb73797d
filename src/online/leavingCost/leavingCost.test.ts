// @vitest-environment happy-dom
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useLeavingCost } from './useLeavingCost'

/**
 * Hoisted because vi.mock factories run before the imports. The tests change this object in place,
 * and the mocks read it on each call, so a new value counts from the next render or request.
 */
const world = vi.hoisted(() => ({ auth: { status: 'anonymous', user: null as object | null }, coins: 0, asked: 0 }))
vi.mock('../../accounts/session/useAuth', async (actual) => ({
  ...(await actual<object>()),
  useAuth: () => world.auth,
}))
vi.mock('../../shell/backend/procedure', async (actual) => ({
  ...(await actual<object>()),
  async callProcedure() {
    world.asked += 1
    return { ok: true, value: { coins: world.coins } }
  },
}))

it('shows the coins that an absence cost once, as soon as the server has charged them, and again beside the result', async () => {
  expect(renderHook(() => useLeavingCost('ABC123')).result.current).toBe(0)
  expect(world.asked, 'a guest pays nothing').toBe(0)

  world.auth = { status: 'authenticated', user: { id: 'ann' } }
  const { result, rerender } = renderHook(({ look }) => useLeavingCost('ABC123', { refetchKey: look }), {
    initialProps: { look: 1 },
  })
  await waitFor(() => expect(world.asked).toBe(1))
  // An answer of 0 coins is not recorded as shown, so the next change of refetchKey may ask again.
  expect(result.current).toBe(0)
  world.coins = 1500
  rerender({ look: 2 })
  await waitFor(() => expect(result.current).toBe(1500))
  rerender({ look: 3 })
  // The third look sends no request, because the room is now recorded as shown. The hook still
  // returns 1500 from its own state, whereas a fresh mount below starts at 0.
  expect([result.current, world.asked]).toEqual([1500, 2])

  expect(renderHook(() => useLeavingCost('ABC123')).result.current).toBe(0)
  expect(world.asked).toBe(2)
  const besideResult = renderHook(() => useLeavingCost('ABC123', { isRepeated: true })).result
  await waitFor(() => expect(besideResult.current, 'the notice at the table may have been cut short').toBe(1500))
})
