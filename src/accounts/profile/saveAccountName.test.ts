/*
 * Checks that a failed rename gives a readable message and doesn't block a second attempt, using a
 * fake auth store whose connection can be switched.
 */
import { expect, test, vi } from 'vitest'
import { saveAccountName } from './saveAccountName'

/**
 * Hoisted because `vi.mock` runs before the imports and its factory uses this object.
 */
const account = vi.hoisted(() => ({ name: 'Old', isLineDown: true }))
vi.mock('../session/authStore', () => ({
  authStore: {
    async setAccountName(name: string) {
      if (account.isLineDown) return { ok: false, reason: 'TypeError: Failed to fetch' }
      account.name = name
      return { ok: true }
    },
  },
}))

test('after a failed request the new name can be saved again', async () => {
  expect(await saveAccountName('New')).toEqual({
    ok: false,
    reason: 'Connection problem. Check your internet and try again.',
  })
  account.isLineDown = false
  expect(await saveAccountName(' New ')).toEqual({ ok: true })
  expect(account.name).toBe('New')
})
