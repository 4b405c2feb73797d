/*
 * Computes the next sign-in state from the current one and an action, without side effects. A
 * phone sign-in moves through requesting_otp, awaiting_otp and verifying_otp to authenticated,
 * while a social sign-in has a single waiting phase. The backend calls happen in the caller, which
 * reports their start and result as actions. The current phase is not checked here, so the caller
 * is responsible for the order of the actions.
 */
import { TOO_MANY_MESSAGES_TEXT } from '../session/friendlyAuthError'
import { isValidPhoneNumber } from './phoneNumber'

export type PhoneAuthPhase =
  'idle' | 'requesting_otp' | 'awaiting_otp' | 'verifying_otp' | 'authenticated' | 'signing_in_social' | 'error'

export type PhoneIdentity = { userId: string; phone?: string; displayName: string; isGuest: boolean }
export type PhoneSession = { token: string; userId: string; issuedAtMs: number; expiresAtMs: number }

export type PhoneAuthState = {
  phase: PhoneAuthPhase
  /**
   * Limits how many digits usePhoneSignIn accepts. It is 6 until REQUEST_OTP_OK brings the
   * backend's value.
   */
  expectedCodeLength: number
  /** Phone number to which the code was sent. */
  phone?: string
  otpExpiresAtMs?: number
  identity?: PhoneIdentity
  session?: PhoneSession
  /**
   * Lasts for one phase change only: enterPhase drops it unless the same action sets a new one.
   */
  errorMessage?: string
}

export const PHONE_AUTH_INITIAL_STATE: Readonly<PhoneAuthState> = Object.freeze({
  phase: 'idle',
  expectedCodeLength: 6,
})

type SignedIn = { identity: PhoneIdentity; session: PhoneSession }

export type PhoneAuthAction =
  | { type: 'REQUEST_OTP_START'; phone: string; nowMs: number }
  | { type: 'REQUEST_OTP_OK'; expiresAtMs: number; expectedCodeLength: number }
  | { type: 'VERIFY_OTP_START'; code: string; nowMs: number }
  | ({ type: 'VERIFY_OTP_OK' | 'SOCIAL_OK' } & SignedIn)
  | { type: 'REQUEST_OTP_FAIL' | 'VERIFY_OTP_FAIL' | 'SOCIAL_FAIL'; reason: string }
  | { type: 'SOCIAL_START' | 'SIGN_OUT' }

const ERROR_TEXTS = new Map([
  ['invalid_phone', 'Enter a valid phone number.'],
  ['rate_limited', TOO_MANY_MESSAGES_TEXT],
  ['wrong_code', "Code didn't match. Re-enter."],
  ['expired', 'That code has expired. Request a new one.'],
  ['cancelled', 'Sign-in was cancelled.'],
  ['backend_unavailable', 'Connection issue. Try again.'],
])

/**
 * A reason without an entry becomes the error text itself.
 */
const phoneAuthErrorText = (reason: string): string => ERROR_TEXTS.get(reason) ?? reason

export function phoneAuthReducer(state: PhoneAuthState, action: PhoneAuthAction): PhoneAuthState {
  const enterPhase = (phase: PhoneAuthPhase, change: Partial<PhoneAuthState> = {}): PhoneAuthState => {
    // A "wrong code" message therefore disappears on VERIFY_OTP_START, while phone, otpExpiresAtMs
    // and expectedCodeLength stay.
    const { errorMessage: _, ...otherFields } = state
    // The phase comes last so that a change cannot override it.
    return { ...otherFields, ...change, phase }
  }
  switch (action.type) {
    case 'REQUEST_OTP_START':
      // An invalid number is not stored; the state keeps the previous one.
      return isValidPhoneNumber(action.phone)
        ? enterPhase('requesting_otp', { phone: action.phone })
        : enterPhase('error', { errorMessage: phoneAuthErrorText('invalid_phone') })
    case 'REQUEST_OTP_OK':
      return enterPhase('awaiting_otp', {
        otpExpiresAtMs: action.expiresAtMs,
        expectedCodeLength: action.expectedCodeLength,
      })
    case 'VERIFY_OTP_START':
      return enterPhase('verifying_otp')
    case 'SOCIAL_START':
      return enterPhase('signing_in_social')
    case 'VERIFY_OTP_OK':
    case 'SOCIAL_OK':
      return enterPhase('authenticated', { identity: action.identity, session: action.session })
    case 'VERIFY_OTP_FAIL':
      // After a wrong code, the player can enter the code again.
      return enterPhase('awaiting_otp', { errorMessage: phoneAuthErrorText(action.reason) })
    case 'REQUEST_OTP_FAIL':
    case 'SOCIAL_FAIL':
      return enterPhase('error', { errorMessage: phoneAuthErrorText(action.reason) })
    case 'SIGN_OUT':
      // Does not use enterPhase, which would keep the phone, identity and session.
      return { ...PHONE_AUTH_INITIAL_STATE }
  }
}
