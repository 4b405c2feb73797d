import { answerWithin } from '../../shell/backend/answerWithin'
import type { SessionSign } from '../../shell/backend/sessionSigns'
import { onPhoneBridge } from '../../shell/device/bridge'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { readGuestIdentity } from '../guest/guestIdentity'
import type { AuthClient, AuthProviderId, AuthResult, AuthSession } from './authClient'
import { type AuthUser, chosenName } from './authUser'
import { forgetSignUp, noteSignUp } from './openRecordsOf'
import { notePasswordReset, readPasswordReset } from './passwordReset'
import { forgetStoredSession, hasStoredSession } from './storedSession'

export type AuthStatus = 'loading' | 'disabled' | 'timeout' | 'error' | 'authenticated' | 'anonymous'

export type AuthSnapshot = {
  status: AuthStatus
  user: AuthUser | null
  session: AuthSession | null
  /** Text of the last failure; the next change of the session clears it. */
  error: string | null
  /** The session comes from a password-reset link, and no new password is set yet. */
  choosingPassword: boolean
}

type ReturnPath = { returnTo?: string }

export type AuthOperations = {
  signInWithPassword(email: string, password: string): Promise<AuthResult>
  signUpWithPassword(
    email: string,
    password: string,
    options?: ReturnPath,
  ): Promise<AuthResult<{ needsEmailConfirmation: boolean }>>
  signInWithOAuth(provider: AuthProviderId, options?: ReturnPath): Promise<AuthResult>
  requestPasswordReset(email: string, options?: ReturnPath): Promise<AuthResult>
  /** Sets the new password after a reset link. */
  setNewPassword(password: string): Promise<AuthResult>
  keepOldPassword(): void
  /** What the account calls the player. */
  setAccountName(name: string): Promise<AuthResult>
  signOut(): Promise<void>
}

export type AuthStore = AuthOperations & {
  getSnapshot(): AuthSnapshot
  subscribe(listener: () => void): () => void
  /** A sign-in's code stands in the address, and the client is about to take it. Answers how to undo this. */
  expectCode(): () => void
  /** What an answer of the backend, to whichever call, has told of the session. */
  hearSessionSign(sign: SessionSign): void
}

export const AUTH_SESSION_TIMEOUT_MS = 8000
/** How long a player waits for the answer to a button. */
const OPERATION_TIMEOUT_MS = 15_000
/** What has to be told to the backend while the session lives may hold a sign-out up for so long. */
const FAREWELL_MS = 2000

type Options = {
  getClient: () => AuthClient
  /** Whether nobody can be signed in, so that no page waits for the client to say so. */
  isNobodySignedIn?: () => boolean
  /** Told who plays, null for a guest, before any screen hears of it. */
  onPlayer?: (user: AuthUser | null) => void
  /** Told when the signed-in player leaves: before a sign-out on this page, and after every end of the session. */
  onSignOut?: () => void
  /** Awaited before a sign-out on this page, for what needs the session a last time. */
  beforeSignOut?: () => Promise<unknown>
  /** The backend has ended the session; the player did not ask for it here. */
  onSessionLost?: () => void
}

/** Mails are read in a browser, where the address of the phone app's own page leads nowhere. */
function returnUrl(path: string | undefined, otherwise: string) {
  const origin = onPhoneBridge() ? productOrigin() : window.location.origin
  return origin + (path && /^\/\S*$/.test(path) ? path : otherwise)
}

/** Who is signed in, as every page sees it: one reading of the session and one subscription for all of them. */
export function createAuthStore(options: Options): AuthStore {
  const { getClient, isNobodySignedIn, onPlayer, onSignOut, beforeSignOut, onSessionLost } = options
  const listeners = new Set<() => void>()
  let client: AuthClient | undefined
  let started = false
  let leaving: Promise<void> | undefined
  let renewing = false
  let now: AuthSnapshot = {
    status: 'loading',
    user: null,
    session: null,
    error: null,
    choosingPassword: readPasswordReset() === 'open',
  }

  function set(change: Partial<AuthSnapshot>) {
    now = { ...now, ...change }
    for (const listener of [...listeners]) listener()
  }

  function setSession(session: AuthSession | null, error = now.error) {
    const before = now.user
    onPlayer?.(session?.user ?? null)
    set({ session, user: session?.user ?? null, status: session ? 'authenticated' : 'anonymous', error })
    if (!session) endChoosingPassword()
    // Also when another tab signed out, the session ran out, or somebody else took over.
    if (before && before.id !== session?.user.id) onSignOut?.()
  }

  /** Nobody has said who plays. Whoever left a session here may still be confirmed; without one it is a guest. */
  function giveUp(status: 'timeout' | 'error', error: string) {
    if (!hasStoredSession()) onPlayer?.(null)
    set({ status, error })
  }

  function startChoosingPassword() {
    notePasswordReset('open')
    set({ choosingPassword: true })
  }

  function endChoosingPassword() {
    if (readPasswordReset() === 'open') notePasswordReset('none')
    if (now.choosingPassword) set({ choosingPassword: false })
  }

  /** A reset link that is still under way is worth nothing once the client has begun another exchange. */
  function forgetPasswordReset() {
    notePasswordReset('none')
    endChoosingPassword()
  }

  function start() {
    if (started) return
    started = true
    try {
      client = getClient()
    } catch (thrown) {
      onPlayer?.(null)
      set({ status: 'disabled', error: thrownMessage(thrown, 'No backend is set up for this build.') })
      return
    }
    follow(client)
  }

  function follow(client: AuthClient) {
    let settled = false
    const settle = (apply: () => void) => {
      if (settled) return
      settled = true
      clearTimeout(timer)
      apply()
    }
    const timer = setTimeout(() => {
      settle(() => {
        // A change of the session may have brought the player in before the reading answered.
        if (now.status !== 'loading') return
        const seconds = AUTH_SESSION_TIMEOUT_MS / 1000
        giveUp('timeout', `Sign-in check timed out after ${seconds}s — your session may be stale.`)
      })
    }, AUTH_SESSION_TIMEOUT_MS)
    if (isNobodySignedIn?.()) settle(() => setSession(null))

    client.onAuthStateChange((event, session) => {
      // The client reports "no session" first of all also when it merely could not read one.
      if (event === 'INITIAL_SESSION' && !session) return
      if (event === 'PASSWORD_RECOVERY') startChoosingPassword()
      // Each return to the page is reported as another sign-in; the same session is no news.
      const isKnown = event === 'SIGNED_IN' && session && session.access_token === now.session?.access_token
      if (isKnown) set({ error: null })
      else setSession(session, null)
    })
    client.getSession().then(
      ({ data, error }) =>
        settle(() =>
          error ? giveUp('error', error.message || 'Could not read auth session.') : setSession(data.session),
        ),
      (thrown) => settle(() => giveUp('error', thrownMessage(thrown, 'Could not read auth session.'))),
    )
  }

  /** Runs a request of the player; whatever goes wrong becomes its reason. */
  async function ask<T>(
    refusal: string,
    otherwise: string,
    request: (client: AuthClient) => Promise<AuthResult<T>>,
  ): Promise<AuthResult<T>> {
    start()
    if (!client) return { ok: false, reason: refusal }
    let result: AuthResult<T>
    try {
      result = await answerWithin(OPERATION_TIMEOUT_MS, request(client))
    } catch (thrown) {
      result = { ok: false, reason: thrownMessage(thrown, otherwise) }
    }
    if (!result.ok) set({ error: result.reason })
    return result
  }

  async function leave() {
    start()
    // A player who closes the page without waiting for a slow backend has left, too.
    window.addEventListener('pagehide', forgetStoredSession)
    try {
      if (now.user && beforeSignOut) await answerWithin(FAREWELL_MS, beforeSignOut()).catch(() => {})
      await endSession()
    } finally {
      window.removeEventListener('pagehide', forgetStoredSession)
    }
  }

  async function endSession() {
    onSignOut?.()
    forgetPasswordReset()
    if (!client) return
    try {
      // Here alone, as the player is told: a match on the phone goes on.
      const { error } = await answerWithin(AUTH_SESSION_TIMEOUT_MS, client.signOut({ scope: 'local' }))
      if (!error) return
    } catch {
      // below
    }
    // The backend cannot be told. On this device the player is signed out all the same.
    forgetStoredSession()
    setSession(null)
    client.signOut({ scope: 'local' }).catch(() => {})
  }

  const done: AuthResult = { ok: true, value: undefined }
  const outcome = (error: { message: string } | null, otherwise: string): AuthResult =>
    error ? { ok: false, reason: error.message || otherwise } : done

  return {
    getSnapshot: () => now,
    subscribe(listener) {
      listeners.add(listener)
      start()
      return () => listeners.delete(listener)
    },

    expectCode() {
      if (readPasswordReset() !== 'asked') return () => {}
      startChoosingPassword()
      return endChoosingPassword
    },

    hearSessionSign(sign) {
      if (sign.kind === 'session-over') {
        if (!leaving) onSessionLost?.()
        return
      }
      // A token may merely have run out while the device slept. Who gets no new one is a guest from then on.
      if (!client || renewing || sign.token !== now.session?.access_token) return
      renewing = true
      client
        .refreshSession()
        .catch(() => {})
        .finally(() => {
          renewing = false
        })
    },

    signInWithPassword: (email, password) =>
      ask(
        'Email sign-in is not available in this build. Continue as guest.',
        'Sign-in failed. Try again.',
        async (client) => {
          endChoosingPassword()
          const { error } = await client.signInWithPassword({ email, password })
          return outcome(error, 'Sign-in failed. Try again.')
        },
      ),

    signUpWithPassword: (email, password, { returnTo } = {}) =>
      ask(
        'Account creation is not available in this build. Continue as guest.',
        'Could not create account.',
        async (client) => {
          forgetPasswordReset()
          // Whoever has chosen a name as a guest keeps it.
          const name = readGuestIdentity()?.displayName.trim()
          const options = { emailRedirectTo: returnUrl(returnTo, '/signin'), data: name ? { name } : {} }
          // The session may be there before the answer.
          noteSignUp(email)
          const { data, error } = await client.signUp({ email, password, options })
          if (error) {
            // Whoever has an account already makes none. One whose answer was lost may have been made.
            if (error.code === 'user_already_exists' || error.code === 'email_exists') forgetSignUp()
            return { ok: false, reason: error.message || 'Could not create account.' }
          }
          // A backend that confirms addresses does not say that one is taken: it answers somebody who has no way to sign
          // in, and sends no mail.
          if (!data.session && data.user?.identities?.length === 0) {
            forgetSignUp()
            return { ok: false, reason: 'User already registered' }
          }
          return { ok: true, value: { needsEmailConfirmation: Boolean(data.user) && !data.session } }
        },
      ),

    signInWithOAuth: (provider, { returnTo } = {}) =>
      ask(
        'Account sign-in is not available in this build. Continue as guest.',
        'Sign-in could not start.',
        async (client) => {
          forgetPasswordReset()
          if (onPhoneBridge()) {
            const { startNativeSignIn } = await import('../oauth/startNativeSignIn')
            return startNativeSignIn(client, provider)
          }
          // The provider's page takes the place of this one: without a connection, of the whole game.
          if (navigator.onLine === false) return { ok: false, reason: 'offline' }
          const options = { redirectTo: returnUrl(returnTo, '/lobby') }
          const { error } = await client.signInWithOAuth({ provider, options })
          return outcome(error, 'Sign-in could not start.')
        },
      ),

    async requestPasswordReset(email, { returnTo } = {}) {
      start()
      const address = email.trim()
      if (client && !address) return { ok: false, reason: 'Enter the email you signed up with.' }
      return ask(
        'Password reset is not available in this build. Continue as guest.',
        'Could not send reset email.',
        async (client) => {
          const { error } = await client.resetPasswordForEmail(address, { redirectTo: returnUrl(returnTo, '/signin') })
          if (!error) notePasswordReset('asked')
          return outcome(error, 'Could not send reset email.')
        },
      )
    },

    setNewPassword: (password) =>
      ask(
        'Password reset is not available in this build. Continue as guest.',
        'Could not save the new password.',
        async (client) => {
          const { error } = await client.updateUser({ password })
          if (!error) endChoosingPassword()
          return outcome(error, 'Could not save the new password.')
        },
      ),

    keepOldPassword: endChoosingPassword,

    setAccountName: (name) =>
      ask('Accounts are not available in this build.', 'Could not save the name.', async (client) => {
        const { error } = await client.updateUser({ data: chosenName(name) })
        return outcome(error, 'Could not save the name.')
      }),

    signOut() {
      leaving ??= leave().finally(() => {
        leaving = undefined
      })
      return leaving
    },
  }
}
