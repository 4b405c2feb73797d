import { getBackendClient } from '../../shell/backend/backend'
import { pageNavigator } from '../../shell/history/pageHistory'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { currentProduct } from '../../shell/product/product'
import { authStore } from '../session/authStore'
import { type AuthError, requestAccounts } from '../session/requestAccounts'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import {
  fetchAccount,
  isOtherAccount,
  type LinkAccount,
  redeemToken,
  savePassword,
  tryPassword,
  withActualPurpose,
} from './linkAccount'
import { type PendingSignIn, pendingSignIn } from './pendingSignIn'
import { isTemporaryError, sendTwice } from './sendTwice'
import { type EmailLink, type EmailToken, forgetSignInParams, saveRedeemedLink } from './signInParams'
import { forgetSignUpPassword, requestSignUpPassword } from './signUpPassword'

const EXPIRED_TEXT =
  "That link didn't sign you in — it may have expired, been used before, or been replaced by a newer one. Sign in here with your password. If it is refused, ask for a new link under “Forgot password?”."
const EXPIRED_BUT_SIGNED_IN_TEXT =
  'You are signed in, but that link no longer works — it may have expired, or been used before. For a new password, ask for a new link here.'
const OTHER_ADDRESS_TEXT = 'Thank you. Now open the link that we have sent to your other email address.'

type LinkForm = Extract<PendingSignIn, { kind: 'form' }>

/** Shows the form for an e-mail link, or asks first if another account is signed in. */
export async function openEmailLink(link: EmailLink): Promise<void> {
  if (link.kind === 'token')
    return isConfirmedHere(link) ? pendingSignIn.end() : askOrShowForm(link, { email: link.email })
  const { data, error } = await fetchAccount(link.session)
  if (!error) return askOrShowForm(withActualPurpose(link, data), data)
  if (!isTemporaryError(error)) return showExpired()
  showSignInPage()
  pendingSignIn.write({ kind: 'unreachable', link })
}

/** True if there is nothing left to confirm: the account is already confirmed, and signed in in this browser. */
function isConfirmedHere({ purpose, email }: EmailToken): boolean {
  const user = readStoredUser()
  return purpose === 'confirmation' && Boolean(email && user?.email_confirmed_at) && !isOtherAccount({ email }, user)
}

/** Opens the link again after a lost connection, or after the session of the other account has ended. */
export function retryEmailLink(): void {
  const signIn = pendingSignIn.read()
  if (signIn.kind !== 'unreachable' && signIn.kind !== 'other-account') return
  pendingSignIn.write({ kind: 'opening', link: signIn.link })
  void openEmailLink(signIn.link)
}

/** The player agrees to replace the account that is signed in. This happens when the form is sent. */
export function agreeToSwitchAccount(): void {
  const signIn = pendingSignIn.read()
  if (signIn.kind === 'other-account') void showForm({ ...signIn, kind: 'form', replacedId: readStoredUser()?.id })
}

/**
 * Carries out what the player has agreed to: redeems the link, saves the password and signs the player in. Returns the
 * backend's error message if the player can try again.
 */
export async function acceptEmailLink(password?: string): Promise<string | undefined> {
  const form = pendingSignIn.read()
  if (form.kind !== 'form') return undefined
  const { link, account, isOwnSignUp, replacedId } = form
  if (link.kind === 'token') {
    const reason = await acceptToken(form, link, password)
    // Anybody can send a link. If its URL contained no address, the form shows a guest the account only now.
    const isAccountNews = !link.email && readStoredUser() === null
    return reason !== undefined || isAccountNews ? reason : acceptEmailLink(password)
  }
  // The account may be new although the link was for something else. The form then asks for a password.
  if (link.purpose === 'confirmation' && !password) return undefined

  const isSwitch = replacedId !== undefined && replacedId !== account.id
  if (isSwitch) await authStore.finishRequests()
  const previousToken = readStoredSession()?.access_token
  const steps = [
    async () =>
      password && link.purpose !== 'sign-in' ? savePassword(link, account, { password, isOwnSignUp }) : null,
    async () => (await sendTwice(() => getBackendClient().auth.setSession(link.session))).error,
  ]
  // A new account gets its name and password before anybody uses it. In all other cases, the player is signed in first: a
  // new password ends all other sessions, which may include the one of this page.
  if (link.purpose !== 'confirmation' && !isSwitch) steps.reverse()
  for (const step of steps) {
    const error = await step().catch((): AuthError => ({ message: 'Failed to fetch', status: 0 }))
    if (error?.status === 401 || error?.status === 403) return showExpired()
    if (error) return error.message
  }
  if (account.email) forgetSignUpPassword(account.email)
  if (isSwitch) await reloadAfterSwitch(previousToken)
  else pendingSignIn.end()
  return undefined
}

/** Replaces the form's link by one with a session. Returns an error message if the backend could not be reached. */
async function acceptToken(form: LinkForm, link: EmailToken, password?: string): Promise<string | undefined> {
  // A password from another tab belongs to this browser's player, whose details are stored in any case.
  const isEntered = password !== undefined && password !== form.password
  const signIn = isEntered ? await tryPassword(link, password) : null
  const { data, error } = signIn?.data ? { data: signIn.data, error: null } : await redeemToken(link)
  if (error) return isTemporaryError(error) ? error.message : showExpired()
  const { access_token, refresh_token, user } = data
  if (!user) {
    pendingSignIn.write({ kind: 'failed', message: { info: OTHER_ADDRESS_TEXT } })
    return undefined
  }
  // The form has shown the address in the URL, which anybody can write.
  if (isOtherAccount({ email: link.email }, user)) return showExpired()
  const session = { access_token, refresh_token }
  // If the password has signed the player in, there is nothing left to confirm.
  const { type, purpose } = signIn?.data ? ({ type: 'magiclink', purpose: 'sign-in' } as const) : link
  saveRedeemedLink(type, session)
  const sessionLink = withActualPurpose({ kind: 'session', purpose, session }, user)
  const currentUser = readStoredUser()
  const isUnexpected = isOtherAccount(user, currentUser) && currentUser?.id !== form.replacedId
  pendingSignIn.write(
    isUnexpected
      ? { kind: 'other-account', link: sessionLink, account: user }
      : { ...form, isOwnSignUp: signIn?.isOwnSignUp, link: sessionLink, account: user },
  )
  return undefined
}

async function askOrShowForm(link: EmailLink, account: LinkAccount) {
  if (isOtherAccount(account, readStoredUser())) pendingSignIn.write({ kind: 'other-account', link, account })
  else await showForm({ kind: 'form', link, account })
}

async function showForm(form: LinkForm) {
  const { link, account } = form
  // If the link is already redeemed, the tab with the sign-up form may be busy with opening the lobby.
  const replyTimeoutMs = link.kind === 'token' ? 500 : 2000
  const password =
    link.purpose === 'confirmation' && account.email
      ? await requestSignUpPassword(account.email, replyTimeoutMs)
      : undefined
  pendingSignIn.write({ ...form, password })
  showSignInPage()
  // The link may be redeemed already. If nothing is left to ask, the player need not press the button.
  const isSignedIn = account.id !== undefined && account.id === readStoredUser()?.id
  if (link.kind === 'session' && (password || (isSignedIn && link.purpose === 'sign-in')))
    await acceptEmailLink(password)
}

/**
 * The backend opens another page if it does not know the requested one, but only the sign-in page has the form, and the
 * message about a link that does not work.
 */
function showSignInPage() {
  const { signIn } = currentProduct().routes
  if (window.location.pathname !== signIn) pageNavigator.replace(signIn)
}

export function showExpired(): undefined {
  showSignInPage()
  const error = readStoredUser() ? EXPIRED_BUT_SIGNED_IN_TEXT : EXPIRED_TEXT
  pendingSignIn.write({ kind: 'failed', message: { error } })
}

/**
 * Loads the page again after another account was replaced, because late responses to requests of the previous player
 * could end the new session.
 */
async function reloadAfterSwitch(previousToken: string | undefined) {
  const { lobby } = currentProduct().routes
  // Without a connection, the browser would show its error page instead of the game.
  await downloadWithRetries(() =>
    fetch(lobby, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(8000) }),
  )
  // This device no longer needs the previous session. The request continues while the page is loaded again.
  if (previousToken) void requestAccounts('logout?scope=local', { token: previousToken, keepalive: true })
  forgetSignInParams()
  window.location.replace(lobby)
}
