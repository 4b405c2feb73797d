// @vitest-environment happy-dom
import { act, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { initProductAnalytics } from '../../shell/analytics/productAnalytics'
import { consentStore } from '../../shell/consent/consent'
import { FirstSigninTracker } from './FirstSigninTracker'

/**
 * `vi.mock` factories are moved above the imports, so the object they share has to be hoisted as
 * well.
 */
const client = vi.hoisted(() => ({ init: vi.fn(), capture: vi.fn() }))
vi.mock('posthog-js', () => ({ default: client }))
// Each render gets a new user object with the same id. The effect therefore runs again on a
// rerender, and only the id remembered in the component prevents a second report.
vi.mock('../../accounts/session/useAuth', () => ({
  useAuth: () => ({ user: { id: 'ann', app_metadata: { provider: 'google' } }, session: null }),
}))

const SEEN_KEY = 'velmora304:marketing:first_signin_seen'

test('a sign-in that was completed before the analytics client has started is reported once it has', async () => {
  consentStore.save({ analytics: true, marketing: false })
  const { rerender } = render(<FirstSigninTracker />)
  // Flushes effects and settled promises, so that the missing key below shows that the report is
  // waiting for `analyticsStarted`.
  await act(async () => {})
  expect(localStorage.getItem(SEEN_KEY), 'not reported yet').toBeNull()
  await act(() => initProductAnalytics('key'))
  rerender(<FirstSigninTracker />)
  const event = expect.objectContaining({ provider: 'google', is_first_signin: true })
  expect(client.capture).toHaveBeenCalledExactlyOnceWith('signin_complete', event)
  expect(localStorage.getItem(SEEN_KEY)).toBe('1')
})
