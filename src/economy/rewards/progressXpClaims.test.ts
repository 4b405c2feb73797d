// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { submitPendingClaims } from './matchRewardClaims'
import { storeXpClaim } from './progressXpClaims'

/**
 * vi.mock factories run before the imports of this module, so the state they share with the test
 * has to be created with vi.hoisted.
 */
const backend = vi.hoisted(() => ({ isReachable: false, asked: [] as unknown[] }))
vi.mock('../../accounts/session/authStore', () => {
  const getSnapshot = () => ({ status: 'authenticated', user: { id: 'ana' } })
  return { authStore: { getSnapshot }, onSignOut: () => {} }
})
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})
vi.mock('../../shell/backend/procedure', async (original) => ({
  ...(await original<object>()),
  callProcedure: async (_name: string, args: object) => {
    backend.asked.push(args)
    return backend.isReachable ? { ok: true, value: { xp_total: 200 } } : { ok: false, reason: 'network', error: {} }
  },
}))

test('XP claimed without a connection are sent once it is back, and only once', async () => {
  const claim = { p_claim: 'mission/2026-03-02/win_one_match' }
  storeXpClaim(claim.p_claim)
  // This attempt fails as a network error, so the claim has to stay stored for the attempts below.
  void submitPendingClaims('ana')
  await vi.waitFor(() => expect(backend.asked).toEqual([claim]))
  backend.isReachable = true
  // The first event sends the claim again and is answered with success, which removes it. The
  // second event finds nothing stored, so the count stays at two.
  for (const attempt of ['first', 'second']) {
    window.dispatchEvent(new Event('online'))
    // Lets the promise callbacks of the event finish, so that an unwanted third request would be
    // seen.
    await new Promise((resolve) => setTimeout(resolve, 0))
    expect(backend.asked, attempt).toEqual([claim, claim])
  }
})
