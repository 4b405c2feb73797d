import { backendOrUndefined } from '../../shell/backend/backend'
import { resolveBackendConfig } from '../../shell/backend/backendConfig'
import { withTimeout } from '../../shell/backend/withTimeout'
import { currentProduct } from '../../shell/product/product'
import type { AuthUser } from './authUser'
import { AUTH_SESSION_TIMEOUT_MS } from './sessionUpdates'
import { endSignInRedirect, failSignInRedirect, readSignInRedirect } from './signInRedirect'
import { readStoredUser } from './storedSession'
import { authStore } from './useAuth'

/**
 * Signs in with the session of an e-mail link. If another account is signed in, nothing changes, and the link's account
 * is returned: the player has to be asked first, because anybody can send such a link.
 */
export async function openEmailLink(accessToken: string): Promise<AuthUser | null> {
  const currentUser = readStoredUser()
  if (currentUser) {
    const linkUser = await fetchUser(accessToken).catch(() => null)
    if (linkUser && linkUser.id !== currentUser.id) return linkUser
    if (!linkUser) failSignInRedirect()
  }
  // The backend opens another page if it does not know the requested one, but only the sign-in page has the form for a
  // new password, and the message about a link that does not work.
  const { signIn } = currentProduct().routes
  if (window.location.pathname !== signIn) window.history.replaceState(window.history.state, '', signIn)
  await signInByLink()
  return null
}

/**
 * Returns the account to which the token belongs, or null if the token has expired. In that case the backend client would
 * also end the current session, so the request is sent without it.
 */
async function fetchUser(accessToken: string): Promise<AuthUser | null> {
  const { url, anonKey } = resolveBackendConfig()
  const headers = { apikey: anonKey, authorization: `Bearer ${accessToken}` }
  const response = await withTimeout(AUTH_SESSION_TIMEOUT_MS, fetch(`${url}/auth/v1/user`, { headers }))
  return response.ok ? response.json() : null
}

async function signInByLink(): Promise<void> {
  const redirect = readSignInRedirect()
  const client = backendOrUndefined()
  if (!client || redirect?.kind !== 'session') return
  const { session, isNewPassword } = redirect
  const closeForm = isNewPassword && authStore.openNewPasswordForm()
  const signIn = client.auth.setSession(session).then(({ error }) => !error)
  if (await withTimeout(AUTH_SESSION_TIMEOUT_MS, signIn).catch(() => false)) {
    // The end of the previous session may have closed the form.
    if (isNewPassword) authStore.openNewPasswordForm()
    return endSignInRedirect()
  }
  if (closeForm) closeForm()
  failSignInRedirect()
}

/**
 * Signs out, and signs in with the account of the e-mail link. Then the page is loaded again, because late responses to
 * requests of the previous player could end the new session.
 */
export async function switchAccount(): Promise<void> {
  await authStore.signOut()
  await signInByLink()
  window.location.replace(currentProduct().routes.signIn)
}
