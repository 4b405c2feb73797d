import { backendOrUndefined, isRecord } from '../../shell/backend/backend'
import { whenLoaded } from '../../shell/backend/lazyProxy'
import type { AuthProviderId, AuthSession } from '../session/authClient'
import { type AuthUser, resolveDisplayName } from '../session/authUser'
import { saveSignUpStart } from '../session/signUp'
import type { PhoneIdentity, PhoneSession } from './phoneAuthReducer'
import { isValidPhoneNumber, phoneDigits } from './phoneNumber'

const PHONE_CODE_TTL_MS = 300_000
const PHONE_CODE_LENGTH = 6
/** The backend invalidates a code after this number of wrong attempts. */
const MAX_CODE_ATTEMPTS = 5
const SESSION_MS = 720 * 3_600_000

type PhoneAuthError = { ok: false; reason: string }
type PhoneCodeResult = { ok: true; expectedCodeLength: number; expiresAtMs: number } | PhoneAuthError
export type PhoneSignInAnswer = { ok: true; identity: PhoneIdentity; session: PhoneSession } | PhoneAuthError

/**
 * Sign-in with a code that the server sends by text message. The functions never throw; errors are part of the result.
 */
export type PhoneAuthBackend = {
  requestOtp(phone: string, nowMs: number): Promise<PhoneCodeResult>
  verifyOtp(phone: string, code: string, nowMs: number): Promise<PhoneSignInAnswer>
  signInSocial(provider: AuthProviderId, nowMs: number): Promise<PhoneSignInAnswer>
  signOut(): Promise<void>
  refreshSession(token: string, nowMs: number): Promise<PhoneSession | null>
}

type Session = AuthSession & { user: AuthUser }
type VerifyResponse = { data: { session: Session | null }; error: unknown }

/** The part of the backend's auth client that is used here. */
export type PhoneAuthClient = {
  signInWithOtp(request: { phone: string }): Promise<{ error: unknown }>
  verifyOtp(request: { phone: string; token: string; type: 'sms' }): Promise<VerifyResponse>
  signInWithOAuth(request: { provider: AuthProviderId }): Promise<{ error: unknown }>
  getSession(): Promise<VerifyResponse>
  refreshSession(): Promise<VerifyResponse>
  signOut(): Promise<unknown>
}

const REASONS: Record<string, string> = {
  over_sms_send_rate_limit: 'rate_limited',
  over_request_rate_limit: 'rate_limited',
  otp_expired: 'expired',
  validation_failed: 'invalid_phone',
  phone_provider_disabled: 'Phone sign-in is not available here yet.',
  sms_send_failed: "We couldn't send a code to this number. Please check it, including the country code.",
}

const REFUSED_TEXT = 'Phone sign-in did not work. Please sign in another way.'

/** Hosted backends send at most one code per minute to the same phone number. */
const TOO_SOON_TEXT = 'Please wait a minute before you request another code.'

const isTooSoon = (error: unknown) =>
  (isRecord(error) || error instanceof Error) && /only request this (after|once)/i.test(String(error.message))

function reasonOf(error: unknown): string {
  if (!isRecord(error) && !(error instanceof Error)) return 'backend_unavailable'
  const { code, status } = error as { code?: unknown; status?: unknown }
  if (status === 429) return 'rate_limited'
  const isRefused = typeof status === 'number' && status >= 400 && status < 500
  return REASONS[String(code)] ?? (isRefused ? REFUSED_TEXT : 'backend_unavailable')
}

const toPhoneSession = ({ access_token, user }: Session, nowMs: number): PhoneSession => ({
  token: access_token,
  userId: user.id,
  issuedAtMs: nowMs,
  expiresAtMs: nowMs + SESSION_MS,
})

function toSignInResult(session: Session, nowMs: number, phone?: string): PhoneSignInAnswer {
  const { user } = session
  const displayName = resolveDisplayName(user, phone ?? user.phone)
  return {
    ok: true,
    identity: { userId: user.id, phone, displayName, isGuest: false },
    session: toPhoneSession(session, nowMs),
  }
}

/**
 * Creates the functions for a sign-in by phone. By default, they use the client of the whole application, so that the
 * player is signed in on every page.
 */
export function createPhoneAuthBackend(
  client: PhoneAuthClient | undefined = backendOrUndefined()?.auth,
): PhoneAuthBackend {
  async function sendRequest<T>(request: (client: PhoneAuthClient) => Promise<T>): Promise<T | PhoneAuthError> {
    if (!client) return { ok: false, reason: 'backend_unavailable' }
    try {
      // There is no timeout here, because the client cancels requests that get no response. Otherwise a late response could
      // sign the player in after the error message.
      return await request(await whenLoaded(client))
    } catch (thrown) {
      return { ok: false, reason: reasonOf(thrown) }
    }
  }

  /** Expiry time and remaining attempts of the last code that was sent. */
  let lastCode = { expiresAtMs: 0, triesLeft: 0 }
  /** Phone number to which a code may have been sent, although the response was lost. */
  let unconfirmedPhone: string | null = null

  return {
    async requestOtp(phoneInput, nowMs) {
      if (!isValidPhoneNumber(phoneInput)) return { ok: false, reason: 'invalid_phone' }
      const undoSignUpStart = saveSignUpStart({ phone: phoneInput })
      const phone = phoneDigits(phoneInput)
      const result = await sendRequest(async (client): Promise<PhoneCodeResult> => {
        const { error } = await client.signInWithOtp({ phone })
        const reason = error ? reasonOf(error) : null
        // With `isTooSoon`, the backend has just sent a code to this number, and only its response was lost.
        if (reason && !(isTooSoon(error) && phone === unconfirmedPhone))
          return { ok: false, reason: isTooSoon(error) ? TOO_SOON_TEXT : reason }
        const expiresAtMs = nowMs + PHONE_CODE_TTL_MS
        lastCode = { expiresAtMs, triesLeft: MAX_CODE_ATTEMPTS }
        return { ok: true, expectedCodeLength: PHONE_CODE_LENGTH, expiresAtMs }
      })
      const errorReason = result.ok ? null : result.reason
      // After other errors, the account may exist, for example because only the text message has failed.
      if (errorReason === 'rate_limited') undoSignUpStart()
      unconfirmedPhone = errorReason === 'backend_unavailable' ? phone : null
      return result
    },

    async verifyOtp(phoneInput, code, nowMs) {
      const result = await sendRequest(async (client): Promise<PhoneSignInAnswer> => {
        const phone = phoneDigits(phoneInput)
        const { data, error } = await client.verifyOtp({ phone, token: code, type: 'sms' })
        if (data.session && !error) return toSignInResult(data.session, nowMs, phone)
        const reason = reasonOf(error)
        if (reason !== 'expired') return { ok: false, reason }
        // The backend returns the same error for wrong and expired codes, so the device decides which of them applies.
        const isCodeValid = nowMs < lastCode.expiresAtMs && lastCode.triesLeft > 0
        lastCode.triesLeft -= 1
        return { ok: false, reason: isCodeValid ? 'wrong_code' : 'expired' }
      })
      // The response may have been lost after the backend had accepted the code. It rejects the same code then, which
      // must not count as wrong.
      if (!result.ok && result.reason === 'backend_unavailable') lastCode.triesLeft = 0
      return result
    },

    /**
     * Starts a sign-in with a provider. In a browser, the provider's page replaces this page, and the result is read
     * when the player returns.
     */
    signInSocial: (provider, nowMs) =>
      sendRequest(async (client) => {
        const { error } = await client.signInWithOAuth({ provider })
        if (error) return { ok: false, reason: reasonOf(error) }
        const { data } = await client.getSession()
        return data.session ? toSignInResult(data.session, nowMs) : { ok: false, reason: 'cancelled' }
      }),

    async signOut() {
      await sendRequest((client) => client.signOut())
    },

    async refreshSession(token, nowMs) {
      const result = await sendRequest(async (client) => {
        const { data: current } = await client.getSession()
        if (current.session?.access_token !== token) return null
        const { data, error } = await client.refreshSession()
        return data.session && !error ? toPhoneSession(data.session, nowMs) : null
      })
      return result && 'token' in result ? result : null
    },
  }
}
