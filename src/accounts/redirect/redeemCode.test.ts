// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clientStorage } from '../../shell/backend/clientStorage'
import { copyCodeVerifier, redeemCode } from './redeemCode'

const VERIFIER = 'sb-example-auth-token-code-verifier'
const LOST = { message: 'Failed to fetch', status: 0 }
const REFUSED = { message: 'invalid flow state', status: 404 }

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.setItem(VERIFIER, '"secret"')
})
afterEach(() => {
  vi.useRealTimers()
  sessionStorage.clear()
})

/** Like the backend's client, which deletes the verifier after each request. */
function fakeClient(errors: (typeof LOST | null)[]) {
  const verifiers: (string | null)[] = []
  const exchangeCodeForSession = async () => {
    verifiers.push(localStorage.getItem(VERIFIER))
    localStorage.removeItem(VERIFIER)
    return { error: errors[verifiers.length - 1] ?? null }
  }
  return { exchangeCodeForSession, verifiers }
}

test.each([
  ['a lost request is repeated', [LOST, null], null],
  ['after a lost response, the backend knows that the code was used', [LOST, REFUSED], REFUSED],
  ['a refused code is sent once', [REFUSED], REFUSED],
])('%s', async (_, errors, result) => {
  const client = fakeClient(errors)
  const redeemed = redeemCode(client, 'code')
  await vi.runAllTimersAsync()
  expect(await redeemed).toEqual(result)
  expect(client.verifiers).toEqual(errors.map(() => '"secret"'))
})

test('a provider’s code can be redeemed although storage is full', async () => {
  localStorage.clear()
  const setItem = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
  })
  clientStorage.setItem(VERIFIER, '"secret"')
  copyCodeVerifier()
  // The page of the provider replaces this one.
  clientStorage.removeItem(VERIFIER)
  const exchangeCodeForSession = vi.fn(async () => ({ error: clientStorage.getItem(VERIFIER) ? null : REFUSED }))
  expect(await redeemCode({ exchangeCodeForSession }, 'code')).toBeNull()
  setItem.mockRestore()
})

test.each([[null], [REFUSED]])(
  'another tab can still return from its provider after a sign-in with the result %j',
  async (result) => {
    copyCodeVerifier()
    localStorage.setItem(VERIFIER, '"of the other tab"')
    const client = fakeClient([result])
    expect(await redeemCode(client, 'code')).toEqual(result)
    expect(client.verifiers).toEqual(['"secret"'])
    expect(localStorage.getItem(VERIFIER)).toBe('"of the other tab"')
  },
)
