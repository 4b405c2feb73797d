// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { isCreatedByGuest } from '../session/signUp'
import { createPhoneAuthBackend, type PhoneAuthClient } from './phoneAuthBackend'
import { PHONE_AUTH_INITIAL_STATE, type PhoneAuthAction, phoneAuthReducer } from './phoneAuthReducer'
import { isValidPhoneNumber } from './phoneNumber'

test.each([
  ['+91', false],
  [' +91 987 654 3210 ', true],
  ['+91-98765-43210', true],
  ['1234567', false],
  ['123456789012345', true],
  ['1234567890123456', false],
  ['98765x43210', false],
  ['1 2 3 4 5 6 7 8 9', false],
])('the number "%s" is valid: %s', (text, valid) => expect(isValidPhoneNumber(text)).toBe(valid))

test('after a wrong code the player can enter it again, and after an invalid number the number', () => {
  const stateAfter = (...actions: PhoneAuthAction[]) => actions.reduce(phoneAuthReducer, PHONE_AUTH_INITIAL_STATE)
  const actionsUntilSent: PhoneAuthAction[] = [
    { type: 'REQUEST_OTP_START', phone: '+919876543210', nowMs: 0 },
    { type: 'REQUEST_OTP_OK', expiresAtMs: 300_000, expectedCodeLength: 6 },
  ]
  expect(stateAfter(...actionsUntilSent, { type: 'VERIFY_OTP_FAIL', reason: 'wrong_code' })).toEqual({
    phase: 'awaiting_otp',
    expectedCodeLength: 6,
    phone: '+919876543210',
    otpExpiresAtMs: 300_000,
    errorMessage: "Code didn't match. Re-enter.",
  })
  expect(stateAfter({ type: 'REQUEST_OTP_START', phone: '+91', nowMs: 0 })).toEqual({
    phase: 'error',
    expectedCodeLength: 6,
    errorMessage: 'Enter a valid phone number.',
  })
  expect(stateAfter(...actionsUntilSent, { type: 'SIGN_OUT' })).toEqual(PHONE_AUTH_INITIAL_STATE)
})

const session = { access_token: 't1', user: { id: 'u1', phone: '919876543210' } }
function client(methods: Partial<PhoneAuthClient>): PhoneAuthClient {
  const result = async () => ({ data: { session }, error: null })
  return {
    signInWithOtp: async () => ({ error: null }),
    verifyOtp: result,
    signInWithOAuth: async () => ({ error: null }),
    getSession: result,
    refreshSession: result,
    signOut: async () => ({}),
    ...methods,
  }
}

test.each([
  [{ code: 'validation_failed' }, 'invalid_phone'],
  [{ code: 'over_request_rate_limit' }, 'rate_limited'],
  [{ code: 'user_banned', status: 403 }, 'Phone sign-in did not work. Please sign in another way.'],
  [{ message: 'Failed to fetch' }, 'backend_unavailable'],
])('the backend error %j is reported as %s', async (error, reason) => {
  const backend = createPhoneAuthBackend(client({ verifyOtp: async () => ({ data: { session: null }, error }) }))
  expect(await backend.verifyOtp('+919876543210', '123456', 0)).toEqual({ ok: false, reason })
})

test.each([
  ['a code was refused', false, { code: 'over_request_rate_limit', status: 429 }],
  ['the response was lost', true, { message: 'Failed to fetch' }],
  ['the text message had failed', true, { code: 'sms_send_failed', status: 422 }],
  ['another tab had requested a code', true, { status: 429, message: 'You can only request this after 58 seconds.' }],
])('after %s, an account with this number belongs to the guest: %s', async (_, isGuests, error) => {
  localStorage.clear()
  await createPhoneAuthBackend(client({ signInWithOtp: async () => ({ error }) })).requestOtp('+919876543210', 0)
  const now = new Date().toISOString()
  expect(isCreatedByGuest({ id: 'u1', phone: '919876543210', created_at: now, last_sign_in_at: now })).toBe(isGuests)
})

test('a rejected code counts as wrong while it is valid, and as expired later or after five attempts', async () => {
  const expiredCodeReply = { data: { session: null }, error: { code: 'otp_expired' } }
  const signInWithOtp = vi.fn(async () => ({ error: null }))
  const backend = createPhoneAuthBackend(client({ signInWithOtp, verifyOtp: async () => expiredCodeReply }))
  const number = '+91-98765-43210'
  const reasonAt = async (nowMs: number) => {
    const result = await backend.verifyOtp(number, '123456', nowMs)
    return result.ok || result.reason
  }
  await backend.requestOtp(number, 0)
  expect(signInWithOtp).toHaveBeenCalledWith({ phone: '+919876543210' })
  expect([await reasonAt(299_999), await reasonAt(300_000)]).toEqual(['wrong_code', 'expired'])
  await backend.requestOtp(number, 0)
  for (let n = 0; n < 5; n += 1) expect(await reasonAt(1)).toBe('wrong_code')
  expect(await reasonAt(1)).toBe('expired')
})

test('a code whose response was lost does not count as wrong', async () => {
  const lostReply = { data: { session: null }, error: { message: 'Failed to fetch' } }
  const usedCodeReply = { data: { session: null }, error: { code: 'otp_expired' } }
  const verifyOtp = vi.fn().mockResolvedValueOnce(lostReply).mockResolvedValue(usedCodeReply)
  const backend = createPhoneAuthBackend(client({ verifyOtp }))
  await backend.requestOtp('+919876543210', 0)
  const verify = () => backend.verifyOtp('+919876543210', '123456', 1)
  expect([await verify(), await verify()]).toMatchObject([{ reason: 'backend_unavailable' }, { reason: 'expired' }])
})

test('a code can be entered although the response to its request was lost', async () => {
  const message = 'For security purposes, you can only request this after 40 seconds.'
  const limit = { error: { code: 'over_sms_send_rate_limit', message } }
  const signInWithOtp = vi.fn().mockResolvedValue(limit).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const backend = createPhoneAuthBackend(client({ signInWithOtp }))
  const request = () => backend.requestOtp('+919876543210', 0)
  expect([await request(), await request(), await request()]).toMatchObject([
    { reason: 'backend_unavailable' },
    { ok: true },
    { reason: 'Please wait a minute before you request another code.' },
  ])
})

test('if no code can be sent to a number, the player reads that, also if the next request meets a limit', async () => {
  const refusal = { error: { code: 'sms_send_failed', status: 422 } }
  const limit = { error: { code: 'over_request_rate_limit', status: 429 } }
  const signInWithOtp = vi.fn().mockResolvedValueOnce(refusal).mockResolvedValue(limit)
  const backend = createPhoneAuthBackend(client({ signInWithOtp }))
  const request = () => backend.requestOtp('+910771234567', 0)
  expect([await request(), await request()]).toEqual([
    { ok: false, reason: expect.stringContaining('to this number') },
    { ok: false, reason: 'rate_limited' },
  ])
})

test('an invalid number is not sent to the server, and a correct code signs the player in', async () => {
  const signInWithOtp = vi.fn(async () => ({ error: null }))
  const backend = createPhoneAuthBackend(client({ signInWithOtp }))
  expect(await backend.requestOtp('+91', 0)).toEqual({ ok: false, reason: 'invalid_phone' })
  expect(signInWithOtp).not.toHaveBeenCalled()
  expect(await backend.requestOtp('+919876543210', 5)).toMatchObject({ ok: true, expiresAtMs: 300_005 })
  expect(await backend.verifyOtp('+919876543210', '123456', 7)).toEqual({
    ok: true,
    identity: { userId: 'u1', phone: '+919876543210', displayName: '+919876543210', isGuest: false },
    session: { token: 't1', userId: 'u1', issuedAtMs: 7, expiresAtMs: 7 + 720 * 3_600_000 },
  })
})
