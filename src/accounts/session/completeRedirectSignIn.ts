import type { SupabaseClient } from '@supabase/supabase-js'
import { backendOrUndefined } from '../../shell/backend/backend'
import { withTimeout } from '../../shell/backend/withTimeout'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from './accountNotice'
import { friendlyAuthError } from './friendlyAuthError'
import { AUTH_SESSION_TIMEOUT_MS } from './sessionUpdates'
import { consumeSignInRedirect, readSignInRedirect } from './signInRedirect'
import { authStore } from './useAuth'

/**
 * Lets the backend client read a sign-in code or error from the URL before the first render, because the router may
 * change the URL. The application starts when the returned promise resolves, or after a timeout.
 */
export async function completeRedirectSignIn() {
  if (window.location.pathname === '/auth/native-callback') return
  const redirect = readSignInRedirect()
  const client = redirect && backendOrUndefined()
  if (!client) return
  if (redirect.kind === 'recovery') return openRecoveryLink(client, redirect.session)
  await withTimeout(AUTH_SESSION_TIMEOUT_MS, client.auth.initialize()).catch(() => {})
  reportProviderError()
}

/** Signs in with the session of a link for a new password, also if somebody else is signed in on this device. */
async function openRecoveryLink(client: SupabaseClient, session: { access_token: string; refresh_token: string }) {
  // The client would reject a session in the URL, so the session is removed from the URL before the client starts.
  consumeSignInRedirect()
  // The backend opens another page if it does not know the requested one, but only the sign-in page has the form.
  const signInPath = currentProduct().routes.signIn
  if (window.location.pathname !== signInPath) window.history.replaceState(window.history.state, '', signInPath)
  const closeForm = authStore.openNewPasswordForm()
  const signIn = client.auth.setSession(session).then(({ error }) => !error)
  if (await withTimeout(AUTH_SESSION_TIMEOUT_MS, signIn).catch(() => false)) return
  closeForm()
  // The sign-in page explains links that did not sign in.
  window.history.replaceState(window.history.state, '', `${signInPath}?error=recovery`)
}

/**
 * Shows an error if the player has returned from a sign-in provider without being signed in. The sign-in page shows its
 * own message instead.
 */
function reportProviderError() {
  const { lobby, signIn } = currentProduct().routes
  const { pathname } = window.location
  const result = readSignInRedirect()
  // On pages other than the lobby, `code` may be a parameter of an invite link.
  if (!result || pathname === signIn || (result.kind === 'code' && pathname !== lobby)) return
  consumeSignInRedirect()
  accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(result.reason, 'oauth') })
}
