import { answerWithin } from '../../shell/backend/answerWithin'
import { backendOrNothing, isRecord } from '../../shell/backend/backend'
import type { AuthProviderId, AuthSession } from '../session/authClient'
import { type AuthUser, resolveDisplayName } from '../session/authUser'
import { noteSignUp } from '../session/signUp'
import type { PhoneIdentity, PhoneSession } from './phoneAuthReducer'
import { isValidPhoneNumber, phoneDigits } from './phoneNumber'

const PHONE_CODE_TTL_MS = 300_000
const PHONE_CODE_LENGTH = 6
/** The backend invalidates a code after this number of wrong attempts. */
const PHONE_CODE_TRIES = 5
const SESSION_MS = 720 * 3_600_000
const ANSWER_MS = 15_000

type Refused = { ok: false; reason: string }
export type PhoneSignInAnswer = { ok: true; identity: PhoneIdentity; session: PhoneSession } | Refused

/**
 * Sign-in with a code that the server sends by text message. The functions never throw; errors are part of the result.
 */
export type PhoneAuthBackend = {
  requestOtp(
    phone: string,
    nowMs: number,
  ): Promise<{ ok: true; expectedCodeLength: number; expiresAtMs: number } | Refused>
  verifyOtp(phone: string, code: string, nowMs: number): Promise<PhoneSignInAnswer>
  signInSocial(provider: AuthProviderId, nowMs: number): Promise<PhoneSignInAnswer>
  signOut(): Promise<void>
  refreshSession(token: string, nowMs: number): Promise<PhoneSession | null>
}

type Session = AuthSession & { user: AuthUser }
type Answer = { data: { session: Session | null }; error: unknown }

/** The part of the backend's auth client that is used here. */
export type PhoneAuthClient = {
  signInWithOtp(request: { phone: string }): Promise<{ error: unknown }>
  verifyOtp(request: { phone: string; token: string; type: 'sms' }): Promise<Answer>
  signInWithOAuth(request: { provider: AuthProviderId }): Promise<{ error: unknown }>
  getSession(): Promise<Answer>
  refreshSession(): Promise<Answer>
  signOut(): Promise<unknown>
}

const REASONS: Record<string, string> = {
  over_sms_send_rate_limit: 'rate_limited',
  over_request_rate_limit: 'rate_limited',
  otp_expired: 'expired',
  validation_failed: 'invalid_phone',
  phone_provider_disabled: 'Phone sign-in is not available here yet.',
}

function reasonOf(error: unknown): string {
  if (!isRecord(error) && !(error instanceof Error)) return 'backend_unavailable'
  const { code, status } = error as { code?: unknown; status?: unknown }
  return REASONS[String(code)] ?? (status === 429 ? 'rate_limited' : 'backend_unavailable')
}

const sessionOf = ({ access_token, user }: Session, nowMs: number): PhoneSession => ({
  token: access_token,
  userId: user.id,
  issuedAtMs: nowMs,
  expiresAtMs: nowMs + SESSION_MS,
})

function signedIn(session: Session, nowMs: number, phone?: string): PhoneSignInAnswer {
  const { user } = session
  const displayName = resolveDisplayName(user, phone ?? user.phone)
  return {
    ok: true,
    identity: { userId: user.id, phone, displayName, isGuest: false },
    session: sessionOf(session, nowMs),
  }
}

/** Uses the shared client, so that the player is signed in everywhere in the application. */
export function createPhoneAuthBackend(
  client: PhoneAuthClient | undefined = backendOrNothing()?.auth,
): PhoneAuthBackend {
  async function ask<T>(request: (client: PhoneAuthClient) => Promise<T>): Promise<T | Refused> {
    if (!client) return { ok: false, reason: 'backend_unavailable' }
    try {
      return await answerWithin(ANSWER_MS, request(client))
    } catch (thrown) {
      return { ok: false, reason: reasonOf(thrown) }
    }
  }

  /** Expiry time and remaining attempts of the last code that was sent. */
  let sent = { expiresAtMs: 0, triesLeft: 0 }

  return {
    async requestOtp(typed, nowMs) {
      if (!isValidPhoneNumber(typed)) return { ok: false, reason: 'invalid_phone' }
      noteSignUp({ phone: typed })
      return ask(async (client) => {
        const { error } = await client.signInWithOtp({ phone: phoneDigits(typed) })
        if (error) return { ok: false, reason: reasonOf(error) }
        const expiresAtMs = nowMs + PHONE_CODE_TTL_MS
        sent = { expiresAtMs, triesLeft: PHONE_CODE_TRIES }
        return { ok: true, expectedCodeLength: PHONE_CODE_LENGTH, expiresAtMs }
      })
    },

    verifyOtp: (typed, code, nowMs) =>
      ask(async (client) => {
        const phone = phoneDigits(typed)
        const { data, error } = await client.verifyOtp({ phone, token: code, type: 'sms' })
        if (data.session && !error) return signedIn(data.session, nowMs, phone)
        const reason = reasonOf(error)
        if (reason !== 'expired') return { ok: false, reason }
        // The backend returns the same error for wrong and expired codes, so the device decides which of them applies.
        const isGood = nowMs < sent.expiresAtMs && sent.triesLeft > 0
        sent.triesLeft -= 1
        return { ok: false, reason: isGood ? 'wrong_code' : 'expired' }
      }),

    /**
     * Starts a sign-in with a provider. In a browser, the provider's page replaces this page, and the result is read
     * when the player returns.
     */
    signInSocial: (provider, nowMs) =>
      ask(async (client) => {
        const { error } = await client.signInWithOAuth({ provider })
        if (error) return { ok: false, reason: reasonOf(error) }
        const { data } = await client.getSession()
        return data.session ? signedIn(data.session, nowMs) : { ok: false, reason: 'cancelled' }
      }),

    async signOut() {
      await ask((client) => client.signOut())
    },

    async refreshSession(token, nowMs) {
      const answer = await ask(async (client) => {
        const { data: kept } = await client.getSession()
        if (kept.session?.access_token !== token) return null
        const { data, error } = await client.refreshSession()
        return data.session && !error ? sessionOf(data.session, nowMs) : null
      })
      return answer && 'token' in answer ? answer : null
    },
  }
}
