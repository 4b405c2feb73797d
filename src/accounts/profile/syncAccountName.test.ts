// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * Hoisted so that the mock factories below can use them. The account's own name stays "Ana of
 * Galle" throughout, and a call of `updateUser` stands for one reload.
 */
const { account, updateUser } = vi.hoisted(() => ({
  account: { id: 'u1', user_metadata: { chosen_name: 'Ana of Galle' } },
  updateUser: vi.fn(async () => ({ error: null as object | null })),
}))
vi.mock('../session/authStore', () => ({ authStore: { getSnapshot: () => ({ user: account }) } }))
vi.mock('../../shell/backend/backend', () => ({ getBackendClient: () => ({ auth: { updateUser } }) }))

const { syncAccountName } = await import('./syncAccountName')

// Clears only the recorded calls. Names that `syncAccountName` remembers carry over between the
// tests, so their order matters.
beforeEach(() => void updateUser.mockClear())

// The second row repeats the first one's name and expects no request, as that name has already
// been tried.
test.each([
  ['changed on another device', 'u1', 'Queen of Kandy', 1],
  ['still different after the account was loaded', 'u1', 'Queen of Kandy', 0],
  ['the same', 'u1', 'Ana of Galle', 0],
  ['that of another player', 'u2', 'Ben', 0],
  ['missing', 'u1', undefined, 0],
])('with a public name that is %s, the account is loaded again: %s', (_, userId, publicName, times) => {
  syncAccountName(userId, publicName)
  expect(updateUser).toHaveBeenCalledTimes(times)
})

test('the account is loaded without changing it', () => {
  syncAccountName('u1', 'Ana')
  expect(updateUser).toHaveBeenCalledWith({ data: {} })
})

test('the account is loaded again after a request without a response, and when an earlier name returns', async () => {
  // Status 0 stands for a request without a response, which must not count as an attempt.
  updateUser.mockResolvedValueOnce({ error: { status: 0 } })
  syncAccountName('u1', 'Bea')
  // Lets the failed result arrive before the same name is tried again.
  await Promise.resolve()
  syncAccountName('u1', 'Bea')
  expect(updateUser).toHaveBeenCalledTimes(2)
  // Renamed on this device, and back to the earlier name on another one.
  syncAccountName('u1', 'Ana of Galle')
  // The matching name before this made "Bea" count as new again, hence the third request.
  syncAccountName('u1', 'Bea')
  expect(updateUser).toHaveBeenCalledTimes(3)
})
