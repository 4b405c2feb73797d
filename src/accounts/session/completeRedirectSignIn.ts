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
  if (!readSignInRedirect()) return
  const client = backendOrUndefined()
  if (!client) return
  const cancelExpectedCode = authStore.expectSignInCode()
  const codeExchange = client.auth.initialize().then(({ error }) => {
    if (error || readSignInRedirect()) cancelExpectedCode()
  })
  await withTimeout(AUTH_SESSION_TIMEOUT_MS, codeExchange).catch(() => {})
  reportProviderError()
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
