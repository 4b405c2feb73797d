// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatCount } from '../../shell/texts/numberTexts'
import { CLOSED_TEST_COINS } from '../catalogues/prices'
import { ClosedTestGrantBanner } from './ClosedTestGrantBanner'
import { useClosedTestGrant } from './useClosedTestGrant'
import { useInternalTester } from './useInternalTester'

type Answer = { data?: unknown; error?: unknown }
/**
 * Hoisted because Vitest moves `vi.mock` above the imports, and its factories use these values.
 * Each entry keeps the `resolve` function of a pending request, so a test decides when the backend
 * answers.
 */
const requests = vi.hoisted(() => [] as { name: string; answer: (result: Answer) => void }[])
const refreshed = vi.hoisted(() => vi.fn())
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  // A request stays pending until a test answers it, which makes timeouts and late responses
  // possible to reproduce.
  backendOrUndefined: () => ({
    rpc: (name: string) => new Promise((result) => requests.push({ name, answer: result })),
  }),
}))
vi.mock('../wallet/sharedWallets', () => ({ refreshSignedInWallet: refreshed }))

/**
 * A null `userId` renders the hook as a guest, so a rerender with null simulates signing out.
 */
const renderTesterCheck = () =>
  renderHook(
    ({ userId }: { userId: string | null }) =>
      useInternalTester(userId ? { kind: 'member', userId } : { kind: 'guest' }),
    {
      initialProps: { userId: 'u1' as string | null },
    },
  )
/**
 * Answers the newest request only. After the check succeeds, the hook sends the grant request, so
 * a second call answers that one. Answering a request twice has no effect, because a promise
 * settles once.
 */
const respond = (result: Answer) => act(async () => requests.at(-1)?.answer(result))
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  // Emptied in place, because the mocked backend holds a reference to this same array.
  requests.length = 0
  refreshed.mockClear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

// A plain `false` and an access error with code 42501 must lead to the same state, without an
// error text. The single request proves that the grant procedure was not called.
test.each<[string, Answer]>([
  ['false', { data: false }],
  ['access denied', { error: { code: '42501', message: 'not allowed' } }],
])('after the response "%s" to the tester check no further request is sent', async (_, response) => {
  const { result } = renderTesterCheck()
  await respond(response)
  expect(result.current).toMatchObject({ status: 'not_tester', isTester: false, error: null })
  expect(requests).toHaveLength(1)
})

test.each([true, false])('a tester’s wallet is reloaded only if coins were granted (%s)', async (grant_applied) => {
  const { result } = renderTesterCheck()
  await respond({ data: true })
  // The row comes inside an array and with a string balance, to cover both forms of response. The
  // closed tester's grant below arrives as a bare object.
  await respond({ data: [{ user_id: 'u1', coins_balance: '100000', grant_applied }] })
  expect(result.current).toMatchObject({ status: 'tester', isTester: true, grantAppliedThisSession: grant_applied })
  // `is_tester` is false here because the row omits it, while the hook's own `isTester` comes from
  // the completed run.
  expect(result.current.walletSnapshot).toMatchObject({ coins_balance: 100000, gems_balance: 0, is_tester: false })
  expect(refreshed).toHaveBeenCalledTimes(grant_applied ? 1 : 0)
})

test('without a response the check times out, a late response is ignored, and a retry starts again', async () => {
  const { result } = renderTesterCheck()
  // The limit is 8000 ms: at 7999 the check is still running, and one more millisecond ends it.
  await wait(7999)
  expect(result.current.status).toBe('checking')
  await wait(1)
  expect(result.current).toMatchObject({ status: 'timeout', error: "Server didn't respond within 8s" })
  // This answers the request that already lost the race. The count stays at 1, so a late approval
  // does not trigger a grant.
  await respond({ data: true })
  expect(requests).toHaveLength(1)
  act(() => result.current.retry())
  expect(result.current.status).toBe('checking')
  // The two waits add up to 14 seconds, more than the limit of 8, yet the status stays `checking`.
  // Each request has its own timer, and the second starts when the check is answered.
  await wait(7000)
  await respond({ data: true })
  await wait(7000)
  expect(result.current.status).toBe('checking')
  // The refusal now comes from the grant request instead of the check, and must still end as
  // `not_tester`.
  await respond({ error: { code: '42501' } })
  expect(result.current.status).toBe('not_tester')
})

test('signing out cancels running checks', async () => {
  const { result, rerender } = renderTesterCheck()
  rerender({ userId: null })
  // The check is answered after signing out. Without the test for the current player between the
  // two requests, a grant request would follow and the count would be 2.
  await respond({ data: true })
  expect(result.current.status).toBe('idle')
  expect(requests).toHaveLength(1)
})

function ClosedTester() {
  return (
    <ClosedTestGrantBanner
      grantAppliedThisSession={useClosedTestGrant({ kind: 'member', userId: 'u1' }).grantAppliedThisSession}
    />
  )
}

test('the banner for closed testers is visible for 12 seconds, not counting the time behind a dialog', async () => {
  render(<ClosedTester />)
  await respond({ data: true })
  await respond({ data: { grant_applied: true, coins_granted: 20000 } })
  // An open dialog pauses the countdown, so these 20 seconds do not use up the banner's 12.
  const dialog = document.body.appendChild(document.createElement('dialog'))
  dialog.setAttribute('open', '')
  await wait(20_000)
  dialog.remove()
  expect(screen.getByTestId('closed-test-grant-banner-message').textContent).toBe(
    `${formatCount(CLOSED_TEST_COINS)} Velmora Coins have been added for testing.`,
  )
  // After the dialog is gone, 11.5 seconds leave the banner visible, and one more second takes it
  // past 12.
  await wait(11_500)
  expect(screen.queryByTestId('closed-test-grant-banner')).not.toBeNull()
  await wait(1000)
  expect(screen.queryByTestId('closed-test-grant-banner')).toBeNull()
})

test('a banner without a time limit stays until it is dismissed, and calls onDismiss once', async () => {
  const onDismiss = vi.fn()
  render(<ClosedTestGrantBanner grantAppliedThisSession autoDismissMs={0} onDismiss={onDismiss} />)
  // A minute is five times the default duration, so a banner that ignored the 0 would be gone by
  // now.
  await wait(60_000)
  fireEvent.click(screen.getByTestId('closed-test-grant-banner-dismiss'))
  expect(screen.queryByTestId('closed-test-grant-banner')).toBeNull()
  expect(onDismiss).toHaveBeenCalledTimes(1)
})
