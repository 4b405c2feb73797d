// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redeemCode } from './redeemCode'

const VERIFIER = 'sb-example-auth-token-code-verifier'
const LOST = { message: 'Failed to fetch', status: 0 }
const REFUSED = { message: 'invalid flow state', status: 404 }

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.setItem(VERIFIER, '"secret"')
})
afterEach(() => vi.useRealTimers())

test.each([
  ['a lost request is repeated', [LOST, null], null],
  ['after a lost response, the backend knows that the code was used', [LOST, REFUSED], REFUSED],
  ['a refused code is sent once', [REFUSED], REFUSED],
])('%s', async (_, errors, result) => {
  const verifiers: (string | null)[] = []
  // Like the backend's client, which deletes the verifier after each error.
  const exchangeCodeForSession = async () => {
    verifiers.push(localStorage.getItem(VERIFIER))
    localStorage.removeItem(VERIFIER)
    return { error: errors[verifiers.length - 1] ?? null }
  }
  const redeemed = redeemCode({ exchangeCodeForSession }, 'code')
  await vi.runAllTimersAsync()
  expect(await redeemed).toEqual(result)
  expect(verifiers).toEqual(errors.map(() => '"secret"'))
})
