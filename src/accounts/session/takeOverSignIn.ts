import { answerWithin } from '../../shell/backend/answerWithin'
import { backendOrNothing } from '../../shell/backend/backend'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from './accountNotice'
import { AUTH_SESSION_TIMEOUT_MS } from './followSession'
import { friendlyAuthError } from './friendlyAuthError'
import { readSignInAnswer, takeSignInAnswer } from './signInAnswer'
import { authStore } from './useAuth'

/**
 * An address that brings a sign-in's code or error belongs to the backend client first: the router may replace it with
 * its first render. Start-up waits for this, but not for ever.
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

/** A provider leads back to a page of the game also when nobody was signed in there. The sign-in page speaks for itself. */
function tellProviderTrouble() {
  const { lobby, signIn } = currentProduct().routes
  const { pathname } = window.location
  const answer = readSignInAnswer()
  // Only there a code is sure to be a provider's, and no invitation's.
  if (!answer || pathname === signIn || (answer.kind === 'code' && pathname !== lobby)) return
  takeSignInAnswer()
  accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(answer.reason, 'oauth') })
}
