// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { applyReferralCode, fetchReferralStats } from './referralProcedures'
import { useReferralRedemption } from './useReferralRedemption'

type Answer = { data?: unknown; error?: unknown }
const requests = vi.hoisted(() => [] as { name: string; args: unknown; answer: (result: Answer) => void }[])
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: (name: string, args: unknown) => new Promise((result) => requests.push({ name, args, answer: result })),
  }),
}))

const KEY = 'velmora304.pendingReferralCode.v1'
const client = (result: Answer) => ({ rpc: vi.fn(async () => ({ data: null, error: null, ...result })) })
const openPage = (userId: string | null) =>
  renderHook(({ userId }) => useReferralRedemption(userId ? { kind: 'member', userId } : { kind: 'guest' }), {
    initialProps: { userId },
  })
const isAsked = () => act(() => vi.waitUntil(() => requests.at(-1)))
const respond = async (result: Answer) => {
  const question = await isAsked()
  await act(async () => question?.answer(result))
}

beforeEach(() => {
  localStorage.clear()
  requests.length = 0
})
afterEach(cleanup)

test.each(['ABCDEFO2', 'ABCDEF0H', 'ABCDEFG', 'ABCDEFGHJ', null])('never sends the invalid code %s', async (code) => {
  const backend = client({})
  expect(await applyReferralCode(backend, code)).toEqual({ status: 'invalid_code', row: null, errorMessage: null })
  expect(backend.rpc).not.toHaveBeenCalled()
})

test.each<[Answer, string, string | null]>([
  [{ data: [{ status: 'self_referral' }] }, 'self_referral', null],
  [{ data: { status: 'a new word' } }, 'error', null],
  [{ data: [] }, 'error', 'Empty referral response'],
  [{ error: { code: 'PGRST202', message: 'x' } }, 'rpc_unavailable', null],
  [{ error: { code: '42501', message: 'x' } }, 'error', 'Sign-in expired — please sign in again'],
  [{ error: { message: 'm'.repeat(121) } }, 'error', `${'m'.repeat(120)}…`],
])('the response %j gives the status %s', async (result, status, errorMessage) => {
  const backend = client(result)
  expect(await applyReferralCode(backend, ' abcdefgh ')).toMatchObject({ status, errorMessage })
  expect(backend.rpc).toHaveBeenCalledWith('apply_referral_v1', { p_code: 'ABCDEFGH' })
})

test('without a session there are no referral statistics', async () => {
  expect(await fetchReferralStats(client({ error: { code: '42501', message: '' } }))).toMatchObject({
    status: 'unauthenticated',
  })
})

test('a friend’s code is redeemed once after signing in, and the wallet is updated', async () => {
  localStorage.setItem(KEY, 'ABCDEFGH')
  const { result, rerender } = openPage(null)
  expect(requests).toHaveLength(0)
  rerender({ userId: 'u1' })
  rerender({ userId: 'u1' })
  await isAsked()
  expect(result.current.status).toBe('applying')
  await respond({ data: [{ status: 'granted' }] })
  expect(result.current).toMatchObject({
    status: 'granted',
    grantAppliedThisSession: true,
    invitee_coins_delta: 0,
    invitee_coins_balance_after: null,
  })
  expect(localStorage.getItem(KEY)).toBeNull()
  expect(requests).toHaveLength(1)
})

test.each<[Answer, string, string | null]>([
  [{ data: { status: 'invitee_already_played' } }, 'rejected', null],
  [{ data: { status: 'unauthenticated' } }, 'error', 'ABCDEFGH'],
  [{ error: { message: 'busy' } }, 'error', 'ABCDEFGH'],
])('after %j no message is shown (%s), and the stored code is %s', async (response, status, storedCode) => {
  localStorage.setItem(KEY, 'ABCDEFGH')
  const { result } = openPage('u1')
  await respond(response)
  expect(result.current.status).toBe(status)
  expect(localStorage.getItem(KEY)).toBe(storedCode)
})

test('a request that is lost is repeated until the backend has decided', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  localStorage.setItem(KEY, 'ABCDEFGH')
  const { result } = openPage('u1')
  for (const retryNow of [() => vi.advanceTimersByTime(20_000), () => window.dispatchEvent(new Event('online'))]) {
    await respond({ error: { message: 'Failed to fetch' } })
    requests.length = 0
    await act(async () => retryNow())
  }
  await respond({ data: { status: 'granted', invitee_coins_delta: 2000 } })
  expect(result.current).toMatchObject({ status: 'granted', invitee_coins_delta: 2000 })
  expect(localStorage.getItem(KEY)).toBeNull()
  vi.useRealTimers()
})

test('after many lost requests, the next one still waits', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  localStorage.setItem(KEY, 'ABCDEFGH')
  openPage('u1')
  for (let count = 0; count < 20; count++) {
    await act(async () => window.dispatchEvent(new Event('online')))
    await respond({ error: { message: 'Failed to fetch' } })
    requests.length = 0
  }
  await act(async () => vi.advanceTimersByTime(10_000))
  expect(requests).toHaveLength(0)
  vi.useRealTimers()
})

test('a response that arrives after signing out is ignored', async () => {
  localStorage.setItem(KEY, 'ABCDEFGH')
  const { result, rerender } = openPage('u1')
  await isAsked()
  rerender({ userId: null })
  await respond({ data: { status: 'granted' } })
  expect(result.current.status).toBe('idle')
  expect(localStorage.getItem(KEY)).toBe('ABCDEFGH')
})
