import { afterEach, expect, it, vi } from 'vitest'
import { forgetSignUpPassword, keepSignUpPassword, requestSignUpPassword } from './signUpPassword'

afterEach(() => vi.useRealTimers())

const request = () => requestSignUpPassword('eva@example.com', 300)

it('does not keep the password of a sign-up after a sign-in, or for longer than an hour', async () => {
  vi.useFakeTimers()
  keepSignUpPassword('Eva@example.com', 'a good secret')
  expect(await request()).toBe('a good secret')
  vi.advanceTimersByTime(60 * 60_000)
  vi.useRealTimers()
  expect(await request()).toBeUndefined()

  keepSignUpPassword('eva@example.com', 'a good secret')
  forgetSignUpPassword('eva@example.com')
  expect(await request()).toBeUndefined()
})
