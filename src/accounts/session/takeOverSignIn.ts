import { answerWithin } from '../../shell/backend/answerWithin'
import { backendOrNothing } from '../../shell/backend/backend'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from './accountNotice'
import { AUTH_SESSION_TIMEOUT_MS } from './followSession'
import { friendlyAuthError } from './friendlyAuthError'
import { readSignInAnswer, takeSignInAnswer } from './signInAnswer'
import { authStore } from './useAuth'

/**
 * Lets the backend client read a sign-in code or error from the URL before the first render, because the router may
 * change the URL. The application starts when the returned promise resolves, or after a timeout.
 */
export async function takeOverSignIn() {
  if (window.location.pathname === '/auth/native-callback') return
  if (!readSignInAnswer()) return
  const client = backendOrNothing()
  if (!client) return
  const undo = authStore.expectCode()
  const taking = client.auth.initialize().then(({ error }) => {
    if (error || readSignInAnswer()) undo()
  })
  await answerWithin(AUTH_SESSION_TIMEOUT_MS, taking).catch(() => {})
  tellProviderTrouble()
}

/**
 * Shows an error if a provider has redirected the player to the game without a sign-in. The sign-in page shows its own
 * message.
 */
function tellProviderTrouble() {
  const { lobby, signIn } = currentProduct().routes
  const { pathname } = window.location
  const answer = readSignInAnswer()
  // On pages other than the lobby, `code` may be a parameter of an invite link.
  if (!answer || pathname === signIn || (answer.kind === 'code' && pathname !== lobby)) return
  takeSignInAnswer()
  accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(answer.reason, 'oauth') })
}
