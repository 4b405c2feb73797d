import { whenLoaded } from '../../shell/backend/lazyProxy'
import { withTimeout } from '../../shell/backend/withTimeout'
import { isPhoneApp } from '../../shell/device/bridge'
import { tryReadText } from '../../shell/storage/storage'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { ACCOUNT_CHOICE } from '../oauth/accountChoice'
import { copyCodeVerifier } from '../redirect/redeemCode'
import { isTemporaryError } from '../redirect/sendTwice'
import type { AuthClient, AuthProviderId, AuthResult } from './authClient'
import type { AuthRecord } from './authRecord'
import { nameFields } from './authUser'
import { returnUrl } from './returnUrl'
import { sendRecoveryEmail } from './sendRecoveryEmail'
import { startAuth } from './sessionUpdates'
import { guestDetails, saveSignUpStart } from './signUp'

/** The client may have to renew the token before it saves the name. */
const NAME_TIMEOUT_MS = 15_000

export type ReturnPath = { returnTo?: string }

/** Runs a request. If the request throws, the result is failed and contains the error as the reason. */
async function runRequest<T>(
  auth: AuthRecord,
  noBackendText: string,
  fallbackText: string,
  request: (client: AuthClient) => Promise<T>,
): Promise<AuthResult<T>> {
  startAuth(auth)
  if (!auth.client) return { ok: false, reason: noBackendText }
  try {
    // There is no timeout here, because the client cancels requests that get no response. Otherwise a late response could
    // sign the player in after the error message.
    return { ok: true, value: await request(await whenLoaded(auth.client)) }
  } catch (thrown) {
    const reason = thrownMessage(thrown, fallbackText)
    auth.store.patch({ error: reason })
    return { ok: false, reason }
  }
}

/** Throws the error of a response, because the client returns errors instead of throwing them. */
function throwFailure({ error }: { error: { message: string } | null }) {
  if (error) throw new Error(error.message)
}

export const signInWithPassword = (auth: AuthRecord, email: string, password: string) =>
  runRequest(
    auth,
    'Email sign-in is not available in this build. Continue as guest.',
    'Sign-in failed. Try again.',
    async (client) => {
      throwFailure(await client.signInWithPassword({ email, password }))
    },
  )

export const signUpWithPassword = (auth: AuthRecord, email: string, password: string, { returnTo }: ReturnPath = {}) =>
  runRequest(
    auth,
    'Account creation is not available in this build. Continue as guest.',
    'Could not create account.',
    async (client) => {
      const undoSignUpStart = saveSignUpStart({ email })
      const options = { emailRedirectTo: returnUrl(returnTo, '/signin'), data: guestDetails() }
      const { data, error } = await client.signUp({ email, password, options })
      // For an e-mail address that already has an account, the backend returns a user without identities and sends no
      // e-mail.
      const isRegistered = !error && !data.session && data.user?.identities?.length === 0
      // After a temporary error, the account may exist, except after too many requests (429).
      const isRefused = error && (error.status === 429 || !isTemporaryError(error))
      if (isRegistered || isRefused) undoSignUpStart()
      throwFailure({ error })
      if (isRegistered) throw new Error('User already registered')
      return { needsEmailConfirmation: Boolean(data.user) && !data.session }
    },
  )

export const signInWithOAuth = (auth: AuthRecord, provider: AuthProviderId, { returnTo }: ReturnPath = {}) =>
  runRequest(
    auth,
    'Account sign-in is not available in this build. Continue as guest.',
    'Sign-in could not start.',
    async (client) => {
      saveSignUpStart({ provider })
      if (isPhoneApp()) {
        const { startNativeSignIn } = await import('../oauth/startNativeSignIn')
        const launch = await startNativeSignIn(client, provider)
        if (launch.ok) return
        throw new Error(launch.reason)
      }
      // Without a connection, the browser would replace the game with an error page instead of the provider's page.
      if (navigator.onLine === false) throw new Error('offline')
      // After the return from the provider, the browser needs a secret that it has stored before.
      if (tryReadText('') === undefined) throw new Error('cookies blocked')
      const options = { redirectTo: returnUrl(returnTo, '/lobby'), queryParams: ACCOUNT_CHOICE }
      throwFailure(await client.signInWithOAuth({ provider, options }))
      copyCodeVerifier()
    },
  )

export async function requestPasswordReset(
  auth: AuthRecord,
  email: string,
  { returnTo }: ReturnPath = {},
): Promise<AuthResult> {
  startAuth(auth)
  const trimmedEmail = email.trim()
  if (auth.client && !trimmedEmail) return { ok: false, reason: 'Enter the email you signed up with.' }
  return runRequest(
    auth,
    'Password reset is not available in this build. Continue as guest.',
    'Could not send reset email.',
    async () => {
      await sendRecoveryEmail(trimmedEmail, returnUrl(returnTo, '/signin'))
    },
  )
}

export const setAccountName = (auth: AuthRecord, name: string) =>
  runRequest(auth, 'Accounts are not available in this build.', 'Could not save the name.', async (client) => {
    throwFailure(await withTimeout(NAME_TIMEOUT_MS, client.updateUser({ data: nameFields(name) })))
  })
