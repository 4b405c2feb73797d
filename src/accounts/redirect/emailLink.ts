import { getBackendClient } from '../../shell/backend/backend'
import { pageNavigator } from '../../shell/history/pageHistory'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { currentProduct } from '../../shell/product/product'
import { authStore } from '../session/authStore'
import { NO_SIGN_UP_DETAILS } from '../session/authUser'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { requestAccounts } from '../session/requestAccounts'
import { returnUrl } from '../session/returnUrl'
import { readStoredSession, readStoredUser } from '../session/storedSession'
import { nextPage, signInUrl } from '../signin/nextPage'
import {
  fetchAccount,
  isConfirmedToday,
  isJustConfirmed,
  isOtherAccount,
  type LinkAccount,
  redeemToken,
} from './linkAccount'
import { type PendingSignIn, pendingSignIn } from './pendingSignIn'
import { isTemporaryError, sendTwice } from './sendTwice'
import { type EmailLink, type EmailToken, forgetSignInParams, type LinkSession, saveRedeemedLink } from './signInParams'

type LinkForm = Extract<PendingSignIn, { kind: 'form' }>

/** Shows the form for an e-mail link, or asks first if another account is signed in. */
export async function openEmailLink(link: EmailLink): Promise<void> {
  if (link.kind === 'token')
    return isConfirmedHere(link) ? pendingSignIn.end() : askOrShowForm(link, { email: link.email })
  const { data, error } = await fetchAccount(link.session)
  if (!error) {
    // The page was loaded again before the player has saved a password, or the backend has redeemed the link by itself.
    if (mayBeStrangers(data)) await replaceSignUpPassword(link.session, data)
    return askOrShowForm(link, data)
  }
  if (!isTemporaryError(error)) return showExpired()
  showSignInPage()
  pendingSignIn.write({ kind: 'unreachable', link })
}

/** True if there is nothing left to confirm: the account is already confirmed, and signed in in this browser. */
function isConfirmedHere({ purpose, email }: EmailToken): boolean {
  const user = readStoredUser()
  return purpose === 'confirmation' && Boolean(user?.email_confirmed_at) && !isOtherAccount({ email }, user)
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
  if (signIn.kind === 'other-account') showForm({ ...signIn, kind: 'form', replacedId: readStoredUser()?.id })
}

/** The player does not use the link. */
export function declineEmailLink(): void {
  const signIn = pendingSignIn.read()
  pendingSignIn.end()
  if (signIn.kind !== 'form' && signIn.kind !== 'other-account') return
  const { link, account } = signIn
  // The page has tried this already, but the request may have failed.
  if (link.kind === 'session' && mayBeStrangers(account)) void replaceSignUpPassword(link.session, account)
}

/**
 * Returns whether a stranger who has signed up with the address may still know the password. If the account is signed in,
 * the player has already saved a new one in a copy of this tab.
 */
const mayBeStrangers = (account: LinkAccount) => isJustConfirmed(account) && readStoredUser()?.id !== account.id

/** Lets a player who does not know the password of the sign-up choose a new one with the same link. */
export function chooseNewPassword(): void {
  const form = pendingSignIn.read()
  if (form.kind === 'form') pendingSignIn.write({ ...form, link: { ...form.link, purpose: 'new-password' } })
}

/**
 * Signs in with the password that the player has entered. Returns an error message if the player can try again.
 *
 * Anybody can sign up with somebody else's address. Every link therefore either asks for the password of the account, or
 * replaces it, so that nobody else knows the password of a confirmed account.
 */
export async function acceptEmailLink(password: string): Promise<string | undefined> {
  const form = pendingSignIn.read()
  if (form.kind !== 'form') return undefined
  const { link, account, replacedId } = form
  const previous = readStoredSession()
  const isSwitch = isOtherAccount(account, previous?.user ?? null)
  // The account of the link may be known only now, or somebody else has signed in in another tab.
  if (isSwitch && previous?.user.id !== replacedId) {
    pendingSignIn.write({ kind: 'other-account', link, account })
    return undefined
  }
  if (isSwitch) await authStore.finishRequests()
  const error = await (link.purpose === 'confirmation' ? confirmAddress(link, password) : savePassword(form, password))
  if (error !== undefined || pendingSignIn.read().kind !== 'form') return error
  if (isSwitch) await reloadAfterSwitch(previous?.access_token)
  else pendingSignIn.end()
  return undefined
}

/**
 * Signs in with the password of the sign-up. The link is redeemed only if the password is right: the backend checks it
 * before it refuses an account whose address is not confirmed yet. Links that were used before therefore work, too.
 */
async function confirmAddress(link: EmailToken, password: string): Promise<string | undefined> {
  const { email } = link
  const signIn = async () => {
    const result = await authStore.signInWithPassword(email, password)
    return result.ok ? undefined : result.reason
  }
  const isUnconfirmed = (reason = '') => /email.not.confirmed/i.test(reason)
  let reason = await signIn()
  if (isUnconfirmed(reason)) {
    const { error } = await redeemToken(link)
    reason = isTemporaryError(error) ? error?.message : await signIn()
  }
  if (isUnconfirmed(reason)) {
    // The link has expired, or a newer e-mail has replaced it. Another sign-up with the same password sends a new one. It
    // does not use `authStore`, which would record this device's guest as the owner, who may be somebody else.
    const redirectUrl = returnUrl(signInUrl(currentProduct().routes.signIn, nextPage()), '/signin')
    const path = `signup?redirect_to=${encodeURIComponent(redirectUrl)}`
    const { error } = await requestAccounts(path, { body: { email, password }, timeoutMs: 15_000 })
    if (!error) {
      const info = `That link no longer works. We have sent a new one to ${email}. Please open the newest email.`
      pendingSignIn.write({ kind: 'failed', message: { info, email } })
      return undefined
    }
    // Backends limit e-mails, for example to one a minute.
    if (error.status === 429) return 'That link no longer works. Please open the newest email, or try again later.'
    reason = error.message
  }
  if (reason === undefined) return undefined
  // Somebody else may have signed up with this address first, so the player's own password can be the wrong one.
  if (/invalid .*credentials/i.test(reason))
    return "That password doesn't work. Try again, or press “Forgot password?” to choose a new one."
  return friendlyAuthError(reason, 'signin')
}

/** Changes the account of a redeemed link. The request continues if the player closes the page. */
const changeAccount = ({ access_token }: LinkSession, body: { password: string; data?: object }) =>
  requestAccounts('user', { method: 'PUT', token: access_token, body, keepalive: true })

/** Returns a password that nobody knows. Backends can require small and capital letters, digits and symbols. */
const randomPassword = () => `Aa1!${btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(30))))}`

/**
 * Replaces the password of a new account, and removes the name of the sign-up. The link has confirmed the address, so that
 * a stranger who has signed up with it could sign in from now on.
 */
function replaceSignUpPassword(session: LinkSession, account: LinkAccount) {
  const details = isJustConfirmed(account) && { data: NO_SIGN_UP_DETAILS }
  return sendTwice(() => changeAccount(session, { password: randomPassword(), ...details }))
}

/** Redeems the link, saves the new password, which ends all other sessions, and signs the player in. */
async function savePassword(form: LinkForm, password: string): Promise<string | undefined> {
  let { link, account } = form
  if (link.kind === 'token') {
    const { data, error } = await redeemToken(link)
    if (error)
      return isTemporaryError(error) ? friendlyAuthError(error.message, 'new-password') : showExpired(link.email)
    const { access_token, refresh_token, user } = data
    link = { kind: 'session', purpose: 'new-password', session: { access_token, refresh_token } }
    account = user
    saveRedeemedLink(link.session)
    pendingSignIn.write({ ...form, link, account })
  }
  const { session } = link
  // Comes first, because the player may give up if the backend refuses the new password.
  const replaced = isConfirmedToday(account) ? await replaceSignUpPassword(session, account) : null
  // The URL of a forged link can name another address than that of its account, which the form shows only now.
  if (account.email !== form.account.email)
    return 'This link is for the account above. To use it, press the button again.'
  const error = replaced?.error ?? (await sendTwice(() => changeAccount(session, { password }))).error
  // The backend refuses the present password: the player has entered it, or an earlier response was lost.
  if (error && !error.message.includes('different from the old')) {
    if (error.status === 401 || error.status === 403) return showExpired(account.email)
    return friendlyAuthError(error.message, 'new-password')
  }
  // If the page is loaded again from now on, the player signs in with the new password.
  forgetSignInParams()
  const signIn = await sendTwice(() => getBackendClient().auth.setSession(session)).catch(() => null)
  if (signIn === null || signIn.error) {
    const info = 'Your new password is saved. Please sign in with it.'
    pendingSignIn.write({ kind: 'failed', message: { info, email: account.email ?? '' } })
  }
  return undefined
}

function askOrShowForm(link: EmailLink, account: LinkAccount) {
  if (isOtherAccount(account, readStoredUser())) pendingSignIn.write({ kind: 'other-account', link, account })
  else showForm({ kind: 'form', link, account })
}

function showForm(form: LinkForm) {
  pendingSignIn.write(form)
  showSignInPage()
}

/**
 * The backend opens another page if it does not know the requested one, but only the sign-in page has the form, and the
 * message about a link that does not work. The player returns to the present page after signing in.
 */
function showSignInPage() {
  const { signIn } = currentProduct().routes
  const { pathname, search } = window.location
  if (pathname !== signIn) pageNavigator.replace(signInUrl(signIn, pathname + search))
}

/** Shows the button that sends a new link. */
export function showExpired(email?: string | null): undefined {
  showSignInPage()
  const error =
    'That link has expired, was used before, or was replaced by a newer email. “Send reset link” sends a new one.'
  pendingSignIn.write({ kind: 'failed', message: { error, email: email ?? '', resetOpen: true } })
}

/**
 * Loads the page again after another account was replaced, because late responses to requests of the previous player
 * could end the new session.
 */
async function reloadAfterSwitch(previousToken: string | undefined) {
  const next = nextPage()
  // Without a connection, the browser would show its error page instead of the game.
  await downloadWithRetries(() => fetch(next, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(8000) }))
  // This device no longer needs the previous session. The request continues while the page is loaded again.
  if (previousToken) void requestAccounts('logout?scope=local', { token: previousToken, keepalive: true })
  forgetSignInParams()
  window.location.replace(next)
}
