import { getBackendClient, isBackendConfigured } from '../../shell/backend/backend'
import { resolveBackendConfig } from '../../shell/backend/backendConfig'
import { pageNavigator } from '../../shell/history/pageHistory'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { currentProduct } from '../../shell/product/product'
import { accountNotice } from '../session/accountNotice'
import type { AuthUser } from '../session/authUser'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import { authStore } from '../session/useAuth'
import { redeemCode } from './redeemCode'
import { isTemporaryError, sendTwice } from './sendTwice'
import { forgetSignInLink, type SignInLink } from './signInLink'
import { type SessionLink, signInRedirect } from './signInRedirect'

const RESPONSE_TIMEOUT_MS = 8000
const LOST_CONNECTION = { message: 'Failed to fetch', status: 0 }

const EXPIRED_TEXT =
  "That link didn't sign you in — it may have expired, or been used before. Sign in here with your password, or ask for a new link."
const EXPIRED_BUT_SIGNED_IN_TEXT =
  'You are signed in, but that link no longer works — it may have expired, or been used before. For a new password, ask for a new link here.'
/** A code in the URL does not reveal whether the link was for confirming an e-mail address or for a new password. */
const CONFIRMED_TEXT =
  'If that link was to confirm your email, that is done: sign in here with your password. If it was for a new password, ask for a new link here.'

/** Why a link did not sign the player in. */
type Problem = 'refused' | 'unreachable'

const expiredText = () => (readStoredUser() ? EXPIRED_BUT_SIGNED_IN_TEXT : EXPIRED_TEXT)

const problemOf = (error: Parameters<typeof isTemporaryError>[0]): Problem =>
  isTemporaryError(error) ? 'unreachable' : 'refused'

/** Carries out the sign-in with which the page was opened. */
export async function openSignInLink(): Promise<void> {
  const redirect = signInRedirect.read()
  if (redirect.kind !== 'opening') return
  if (!isBackendConfigured()) return signInRedirect.end()
  const { link } = redirect
  await ('session' in link ? openSession(link) : openCode(link))
}

/** Opens the link again after a lost connection, or after the session of the other account has ended. */
export function retrySignInLink(): void {
  const redirect = signInRedirect.read()
  if (redirect.kind !== 'unreachable' && redirect.kind !== 'other-account') return
  signInRedirect.write({ kind: 'opening', link: redirect.link })
  void openSession(redirect.link)
}

async function openCode(link: Exclude<SignInLink, SessionLink>): Promise<void> {
  const previousUser = readStoredUser()
  const error =
    link.kind === 'refused'
      ? { message: link.reason }
      : await redeemCode(getBackendClient().auth, link.code).catch(() => LOST_CONNECTION)
  const user = readStoredUser()
  const hasOtherTabSignedIn = user !== null && user.id !== previousUser?.id
  if (!error || hasOtherTabSignedIn) return signInRedirect.end()
  if (window.location.pathname === currentProduct().routes.signIn)
    return signInRedirect.write({
      kind: 'failed',
      message: link.kind === 'refused' ? { error: expiredText() } : { info: CONFIRMED_TEXT },
    })
  const { message } = isTemporaryError(error) ? LOST_CONNECTION : error
  signInRedirect.end()
  accountNotice.show({ kind: 'sign-in-failed', text: friendlyAuthError(message, 'oauth') })
}

async function openSession(link: SessionLink): Promise<void> {
  const user = await fetchAccount(link)
  if (typeof user === 'string') return showProblem(link, user)
  const currentUser = readStoredUser()
  if (!currentUser) {
    showSignInPage()
    return signInRedirect.write({ kind: 'password-form', link, user })
  }
  if (user.id !== currentUser.id) return signInRedirect.write({ kind: 'other-account', link, user, step: 'question' })
  const problem = await signIn(link)
  if (problem) return showProblem(link, problem)
  showSignInPage()
  signInRedirect.end()
}

/**
 * Returns the account that a link is for. The backend client's own function would also end the current session if the
 * link has expired.
 */
async function fetchAccount({ session }: SessionLink): Promise<AuthUser | Problem> {
  const { url, anonKey } = resolveBackendConfig()
  const headers = { apikey: anonKey, authorization: `Bearer ${session.access_token}` }
  let account: AuthUser | undefined
  const error = await sendTwice(async () => {
    const signal = AbortSignal.timeout(RESPONSE_TIMEOUT_MS)
    const response = await fetch(`${url}/auth/v1/user`, { headers, signal })
    if (response.ok) account = await response.json()
    return { error: response.ok ? null : { message: response.statusText, status: response.status } }
  }).catch(() => LOST_CONNECTION)
  return account ?? problemOf(error)
}

async function signIn({ kind, session }: SessionLink): Promise<Problem | null> {
  const error = await sendTwice(() => getBackendClient().auth.setSession(session)).catch(() => LOST_CONNECTION)
  if (error) return problemOf(error)
  if (kind === 'new-password') authStore.openNewPasswordForm()
  return null
}

/** Signs a guest in who sends the form for a new password. Returns false if that has failed. */
export async function acceptSignInLink(): Promise<boolean> {
  const redirect = signInRedirect.read()
  if (redirect.kind !== 'password-form') return false
  const problem = await signIn(redirect.link)
  if (problem === 'refused') showProblem(redirect.link, problem)
  if (problem) return false
  authStore.openNewPasswordForm()
  signInRedirect.end()
  return true
}

function showProblem(link: SessionLink, problem: Problem) {
  showSignInPage()
  if (problem === 'unreachable') signInRedirect.write({ kind: 'unreachable', link })
  else signInRedirect.write({ kind: 'failed', message: { error: expiredText() } })
}

/**
 * The backend opens another page if it does not know the requested one, but only the sign-in page has the form for a new
 * password, and the message about a link that does not work.
 */
function showSignInPage() {
  const { signIn } = currentProduct().routes
  if (window.location.pathname !== signIn) pageNavigator.replace(signIn)
}

/**
 * Replaces the current account by that of the e-mail link. If the backend cannot be reached, the current account stays
 * signed in, and the question stays open.
 */
export async function switchAccount(): Promise<void> {
  const redirect = signInRedirect.read()
  if (redirect.kind !== 'other-account' || redirect.step === 'switching') return
  const { link } = redirect
  signInRedirect.write({ ...redirect, step: 'switching' })
  // The present session stays until the backend has responded.
  const account = await fetchAccount(link)
  if (typeof account !== 'string') await authStore.finishRequests()
  const previousToken = readStoredSession()?.access_token
  const problem = typeof account === 'string' ? account : await signIn(link)
  if (problem === 'unreachable') return signInRedirect.write({ ...redirect, step: 'unreachable' })
  if (problem) return showProblem(link, problem)

  // The page is loaded again, because late responses to requests of the previous player could end the new session.
  // Without a connection, the browser would show its error page instead of the game.
  const { signIn: signInPath } = currentProduct().routes
  await downloadWithRetries(() =>
    fetch(signInPath, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(RESPONSE_TIMEOUT_MS) }),
  )
  if (previousToken) endSession(previousToken)
  forgetSignInLink()
  window.location.replace(signInPath)
}

/** Ends a session that this device no longer needs. The request continues while the page is loaded again. */
function endSession(token: string) {
  const { url, anonKey } = resolveBackendConfig()
  const headers = { apikey: anonKey, authorization: `Bearer ${token}` }
  fetch(`${url}/auth/v1/logout?scope=local`, { method: 'POST', headers, keepalive: true }).catch(() => {})
}
