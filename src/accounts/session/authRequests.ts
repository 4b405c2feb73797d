import { answerWithin } from '../../shell/backend/answerWithin'
import { onPhoneBridge } from '../../shell/device/bridge'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import type { AuthClient, AuthProviderId, AuthResult } from './authClient'
import { type AuthRecord, updateAuth } from './authRecord'
import { chosenName } from './authUser'
import { endChoosingPassword, forgetPasswordReset } from './choosingPassword'
import { startAuth } from './followSession'
import { notePasswordReset } from './passwordReset'
import { returnUrl } from './returnUrl'
import { detailsFromGuest, noteSignUp } from './signUp'

/** Timeout for requests that a player has started with a button. */
const OPERATION_TIMEOUT_MS = 15_000

export type ReturnPath = { returnTo?: string }

/** Runs a request. Exceptions become the reason of a failed result. */
async function ask<T>(
  auth: AuthRecord,
  refusal: string,
  otherwise: string,
  request: (client: AuthClient) => Promise<T>,
): Promise<AuthResult<T>> {
  startAuth(auth)
  if (!auth.client) return { ok: false, reason: refusal }
  try {
    return { ok: true, value: await answerWithin(OPERATION_TIMEOUT_MS, request(auth.client)) }
  } catch (thrown) {
    const reason = thrownMessage(thrown, otherwise)
    updateAuth(auth, { error: reason })
    return { ok: false, reason }
  }
}

/** The client returns errors instead of throwing them. */
function throwFailure({ error }: { error: { message: string } | null }) {
  if (error) throw new Error(error.message)
}

export const signInWithPassword = (auth: AuthRecord, email: string, password: string) =>
  ask(
    auth,
    'Email sign-in is not available in this build. Continue as guest.',
    'Sign-in failed. Try again.',
    async (client) => {
      endChoosingPassword(auth)
      throwFailure(await client.signInWithPassword({ email, password }))
    },
  )

export const signUpWithPassword = (auth: AuthRecord, email: string, password: string, { returnTo }: ReturnPath = {}) =>
  ask(
    auth,
    'Account creation is not available in this build. Continue as guest.',
    'Could not create account.',
    async (client) => {
      forgetPasswordReset(auth)
      const options = { emailRedirectTo: returnUrl(returnTo, '/signin'), data: detailsFromGuest() }
      const answer = await client.signUp({ email, password, options })
      const { data } = answer
      throwFailure(answer)
      // For an e-mail address that already has an account, the backend returns a user without identities and sends no
      // e-mail.
      if (!data.session && data.user?.identities?.length === 0) throw new Error('User already registered')
      return { needsEmailConfirmation: Boolean(data.user) && !data.session }
    },
  )

export const signInWithOAuth = (auth: AuthRecord, provider: AuthProviderId, { returnTo }: ReturnPath = {}) =>
  ask(
    auth,
    'Account sign-in is not available in this build. Continue as guest.',
    'Sign-in could not start.',
    async (client) => {
      forgetPasswordReset(auth)
      noteSignUp({ provider })
      if (onPhoneBridge()) {
        const { startNativeSignIn } = await import('../oauth/startNativeSignIn')
        const opened = await startNativeSignIn(client, provider)
        if (opened.ok) return
        throw new Error(opened.reason)
      }
      // Without a connection, the browser would replace the game with an error page instead of the provider's page.
      if (navigator.onLine === false) throw new Error('offline')
      const options = { redirectTo: returnUrl(returnTo, '/lobby') }
      throwFailure(await client.signInWithOAuth({ provider, options }))
    },
  )

export async function requestPasswordReset(
  auth: AuthRecord,
  email: string,
  { returnTo }: ReturnPath = {},
): Promise<AuthResult> {
  startAuth(auth)
  const address = email.trim()
  if (auth.client && !address) return { ok: false, reason: 'Enter the email you signed up with.' }
  return ask(
    auth,
    'Password reset is not available in this build. Continue as guest.',
    'Could not send reset email.',
    async (client) => {
      throwFailure(await client.resetPasswordForEmail(address, { redirectTo: returnUrl(returnTo, '/signin') }))
      notePasswordReset('asked')
    },
  )
}

export const setNewPassword = (auth: AuthRecord, password: string) =>
  ask(
    auth,
    'Password reset is not available in this build. Continue as guest.',
    'Could not save the new password.',
    async (client) => {
      throwFailure(await client.updateUser({ password }))
      endChoosingPassword(auth)
    },
  )

export const setAccountName = (auth: AuthRecord, name: string) =>
  ask(auth, 'Accounts are not available in this build.', 'Could not save the name.', async (client) => {
    throwFailure(await client.updateUser({ data: chosenName(name) }))
  })
