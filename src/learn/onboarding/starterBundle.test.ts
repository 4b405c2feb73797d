// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { claimStarterBundle, isStarterBundleGrantedLocally } from './starterBundle'

const mocks = vi.hoisted(() => ({ answer: { data: null as unknown, error: null as unknown }, userId: 'ana' }))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: { getSnapshot: () => ({ status: 'authenticated', user: { id: mocks.userId } }) },
}))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({ rpc: async () => mocks.answer }),
}))

beforeEach(() => {
  localStorage.clear()
  mocks.userId = 'ana'
})

const failed = (code: string, message = 'no') => ({ data: null, error: { code, message } })
const row = (reason?: string) => ({ data: [{ reason, coins_balance_after: 4000, xp_total_after: 600 }], error: null })

it.each([
  { answer: row(), status: 'granted', source: 'server', again: 'server', grants: 1 },
  {
    answer: row('already_granted'),
    status: 'already_granted',
    source: 'server_already',
    again: 'server_already',
    grants: 0,
  },
  { answer: row('account_closed'), status: 'error', source: 'local', again: 'local_already', grants: 1 },
  { answer: { data: [], error: null }, status: 'error', source: 'local', again: 'local_already', grants: 1 },
  { answer: failed('42883'), status: 'rpc_unavailable', source: 'local', again: 'local_already', grants: 1 },
  { answer: failed('42501'), status: 'unauthenticated', source: 'local', again: 'local_already', grants: 1 },
])(
  '$answer gives $status and $grants bundle on the device',
  async ({ answer: result, status, source, again, grants }) => {
    mocks.answer = result
    const grantBundle = vi.fn(() => ({ unlocked: [] }))
    expect(await claimStarterBundle({ grantBundle })).toMatchObject({ serverStatus: status, source })
    expect((await claimStarterBundle({ grantBundle })).source).toBe(again)
    expect(grantBundle).toHaveBeenCalledTimes(grants)
    expect(isStarterBundleGrantedLocally()).toBe(true)
  },
)

it('gives the next player nothing if the response arrives after a sign-out', async () => {
  mocks.answer = row()
  const grantBundle = vi.fn(() => ({ unlocked: [] }))
  const claim = claimStarterBundle({ grantBundle })
  await Promise.resolve()
  mocks.userId = 'ben'
  await claim
  expect(grantBundle).not.toHaveBeenCalled()
  expect(isStarterBundleGrantedLocally()).toBe(false)
})
