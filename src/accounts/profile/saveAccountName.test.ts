import { expect, test, vi } from 'vitest'
import { saveAccountName } from './saveAccountName'

const names = vi.hoisted(() => ({ profile: 'Old', account: 'Old', lost: '' }))
const lost = { ok: false, message: 'TypeError: Failed to fetch', reason: 'TypeError: Failed to fetch' }

vi.mock('../../shell/backend/backend', () => ({ getBackendClient: () => ({}) }))
vi.mock('./saveProfileRow', () => ({
  async saveProfileRow({ display_name }: { display_name: string }) {
    if (names.lost === 'profile') return lost
    names.profile = display_name
    return { ok: true }
  },
}))
vi.mock('../session/useAuth', () => ({
  authStore: {
    getSnapshot: () => ({ user: { id: 'ana' } }),
    async setAccountName(name: string) {
      if (names.lost === 'account') return lost
      names.account = name
      return { ok: true }
    },
  },
}))

test.each(['profile', 'account'])('a new name that was lost on its way to the %s can be saved again', async (place) => {
  Object.assign(names, { profile: 'Old', account: 'Old', lost: place })
  expect(await saveAccountName('New')).toEqual({
    ok: false,
    reason: 'Connection problem. Check your internet and try again.',
  })
  expect(names.account, 'the field still has something to save').toBe('Old')
  names.lost = ''
  expect(await saveAccountName('New')).toEqual({ ok: true })
  expect(names).toMatchObject({ profile: 'New', account: 'New' })
})
