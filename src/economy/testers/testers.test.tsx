// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatCount } from '../../shell/texts/numberTexts'
import { CLOSED_TEST_COINS } from '../catalogues/prices'
import { ClosedTestGrantBanner } from './ClosedTestGrantBanner'
import { useClosedTestGrant } from './useClosedTestGrant'
import { useInternalTester } from './useInternalTester'

type Answer = { data?: unknown; error?: unknown }
const asked = vi.hoisted(() => [] as { name: string; answer: (answer: Answer) => void }[])
const refreshed = vi.hoisted(() => vi.fn())
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrNothing: () => ({ rpc: (name: string) => new Promise((answer) => asked.push({ name, answer })) }),
}))
vi.mock('../wallet/sharedWallets', () => ({ refreshSignedInWallet: refreshed }))

const internal = () =>
  renderHook(
    ({ userId }: { userId: string | null }) =>
      useInternalTester(userId ? { kind: 'member', userId } : { kind: 'guest' }),
    {
      initialProps: { userId: 'u1' as string | null },
    },
  )
const arrive = (answer: Answer) => act(async () => asked.at(-1)?.answer(answer))
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  asked.length = 0
  refreshed.mockClear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each<[string, Answer]>([
  ['false', { data: false }],
  ['access denied', { error: { code: '42501', message: 'not allowed' } }],
])('after the response "%s" to the tester check no further request is sent', async (_, answer) => {
  const { result } = internal()
  await arrive(answer)
  expect(result.current).toMatchObject({ status: 'not_tester', isTester: false, error: null })
  expect(asked).toHaveLength(1)
})

test.each([true, false])('a tester’s wallet is reloaded only if coins were granted (%s)', async (grant_applied) => {
  const { result } = internal()
  await arrive({ data: true })
  await arrive({ data: [{ user_id: 'u1', coins_balance: '100000', grant_applied }] })
  expect(result.current).toMatchObject({ status: 'tester', isTester: true, grantAppliedThisSession: grant_applied })
  expect(result.current.walletSnapshot).toMatchObject({ coins_balance: 100000, gems_balance: 0, is_tester: false })
  expect(refreshed).toHaveBeenCalledTimes(grant_applied ? 1 : 0)
})

test('without a response the check times out, a late response is ignored, and a retry starts again', async () => {
  const { result } = internal()
  await wait(7999)
  expect(result.current.status).toBe('checking')
  await wait(1)
  expect(result.current).toMatchObject({ status: 'timeout', error: "Server didn't respond within 8s" })
  await arrive({ data: true })
  expect(asked).toHaveLength(1)
  act(() => result.current.retry())
  expect(result.current.status).toBe('checking')
  await wait(7000)
  await arrive({ data: true })
  await wait(7000)
  expect(result.current.status).toBe('checking')
  await arrive({ error: { code: '42501' } })
  expect(result.current.status).toBe('not_tester')
})

test('signing out cancels running checks', async () => {
  const { result, rerender } = internal()
  rerender({ userId: null })
  await arrive({ data: true })
  expect(result.current.status).toBe('idle')
  expect(asked).toHaveLength(1)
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
  await arrive({ data: true })
  await arrive({ data: { grant_applied: true, coins_granted: 20000 } })
  const dialog = document.body.appendChild(document.createElement('dialog'))
  dialog.setAttribute('open', '')
  await wait(20_000)
  dialog.remove()
  expect(screen.getByTestId('closed-test-grant-banner-message').textContent).toBe(
    `${formatCount(CLOSED_TEST_COINS)} Velmora Coins have been added for testing.`,
  )
  await wait(11_500)
  expect(screen.queryByTestId('closed-test-grant-banner')).not.toBeNull()
  await wait(1000)
  expect(screen.queryByTestId('closed-test-grant-banner')).toBeNull()
})

test('a banner without a time limit stays until it is dismissed, and calls onDismiss once', async () => {
  const onDismiss = vi.fn()
  render(<ClosedTestGrantBanner grantAppliedThisSession autoDismissMs={0} onDismiss={onDismiss} />)
  await wait(60_000)
  fireEvent.click(screen.getByTestId('closed-test-grant-banner-dismiss'))
  expect(screen.queryByTestId('closed-test-grant-banner')).toBeNull()
  expect(onDismiss).toHaveBeenCalledTimes(1)
})
