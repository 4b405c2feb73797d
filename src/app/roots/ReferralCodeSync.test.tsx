// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { storePendingReferralCode } from '../../shell/sharing/referral'
import { ReferralCodeSync } from './ReferralCodeSync'

const requests = vi.hoisted(() => [] as unknown[])
// The rest of the module stays real, because the component also uses its `signedInUserId`.
vi.mock('../../accounts/session/playerIdentity', async (original) => ({
  ...(await original<object>()),
  // The player is a member from the first render, so the code comes from storage and not from the
  // guest's URL.
  useIdentity: () => ({ kind: 'member', userId: 'u1' }),
}))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (...request: unknown[]) => {
      requests.push(request)
      return { data: { status: 'granted', invitee_coins_delta: 2000 }, error: null }
    },
  }),
}))

test.each(['/match-summary', '/kestani29/lobby'])(
  'a friend’s code is redeemed after signing in at %s',
  async (path) => {
    // Both cases share this array, and the check below compares its whole content, so a second
    // redemption would fail it.
    requests.length = 0
    // A memory router leaves the window's address alone, so both are set to the same path.
    window.history.replaceState(null, '', path)
    storePendingReferralCode('ABCD2345')
    const router = createMemoryRouter([{ path: '*', element: <ReferralCodeSync /> }], { initialEntries: [path] })
    const { unmount } = render(<RouterProvider router={router} />)
    expect((await screen.findByTestId('referral-grant-banner')).textContent).toContain('2,000')
    expect(requests).toEqual([['apply_referral_v1', { p_code: 'ABCD2345' }]])
    unmount()
  },
)
