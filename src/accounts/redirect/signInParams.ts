import { readText, removeText, writeText } from '../../shell/storage/storage'

export type LinkSession = { access_token: string; refresh_token: string }

/** What the player does after opening an e-mail link: enter the password of the sign-up, or choose a new one. */
export type LinkPurpose = 'confirmation' | 'new-password'

/** The token works once. It is redeemed when the player presses a button, because mail scanners open links, too. */
export type EmailToken = { kind: 'token'; purpose: LinkPurpose; email: string; type: string; token_hash: string }

/** The backend has already redeemed the link. */
export type SessionLink = { kind: 'session'; purpose: 'new-password'; session: LinkSession }

/** A link from an e-mail, for any browser. */
export type EmailLink = EmailToken | SessionLink

/** A sign-in that begins with the URL of the page. */
export type SignInParams =
  | EmailLink
  /** From an e-mail whose link has confirmed the address already. */
  | { kind: 'confirmed' }
  /** A sign-in provider has redirected to the game. */
  | { kind: 'provider'; code: string }
  /** The provider or the backend has refused the sign-in. */
  | { kind: 'refused'; isFromEmail: boolean; reason: string }

/** This page passes the sign-in code on to the phone app, so the code stays in its URL. */
export const SIGN_IN_BRIDGE_PATH = '/auth/native-callback'

const PARAMETERS = ['code', 'token_hash', 'type', 'email', 'access_token', 'error', 'error_code', 'error_description']
/** Sign-in codes have at least this length. Other codes in URLs, such as room codes, are shorter. */
const MIN_CODE_LENGTH = 20

/**
 * The page shows the address of a link. Anybody can send a link, so it must not contain any other text. Mail programs may
 * turn a plus sign into a space. With any other address, the player chooses a new password, and sees the address of the
 * account before it is saved.
 */
const EMAIL = /^(?=.{1,80}$)[\w.'-]+([+ ][\w.-]+)?@[\w-]+(\.[\w-]+)+$/

/** Hosted backends and providers use the query for some parameters, and the fragment for others. */
export function parseSignInParams({ pathname, searchParams, hash }: URL): SignInParams | null {
  if (pathname === SIGN_IN_BRIDGE_PATH) return null
  const fragment = new URLSearchParams(hash.slice(1))
  const find = (name: string) => searchParams.get(name) ?? fragment.get(name) ?? ''
  const isSignInPage = pathname.endsWith('/signin')
  const type = find('type')
  const [access_token, refresh_token] = [fragment.get('access_token'), fragment.get('refresh_token')]
  if (access_token && refresh_token)
    return type === 'signup'
      ? { kind: 'confirmed' }
      : { kind: 'session', purpose: 'new-password', session: { access_token, refresh_token } }
  if (['error', 'error_code', 'access_token'].some(find))
    return {
      kind: 'refused',
      isFromEmail: isSignInPage || find('error_code') === 'otp_expired',
      reason: find('error_description'),
    }
  const token_hash = find('token_hash')
  if (token_hash) {
    const email = EMAIL.test(find('email')) ? find('email').replace(' ', '+') : ''
    return {
      kind: 'token',
      purpose: type === 'signup' && email ? 'confirmation' : 'new-password',
      email,
      type,
      token_hash,
    }
  }
  const code = searchParams.get('code') ?? ''
  if (code.length < MIN_CODE_LENGTH) return null
  return isSignInPage ? { kind: 'confirmed' } : { kind: 'provider', code }
}

/** Session storage key of the URL. It is stored until the sign-in ends, because the page can be reloaded before. */
const KEY = 'velmora304:signInRedirect'

let link: SignInParams | null | undefined

/**
 * Returns the sign-in with which the page was opened, until `forgetSignInParams` is called. The first call removes it from
 * the URL, which analytics and advertising scripts can read.
 */
export function readSignInParams(): SignInParams | null {
  if (link !== undefined) return link
  const url = new URL(window.location.href)
  link = parseSignInParams(url)
  if (link) {
    writeText(KEY, url.href, 'session')
    for (const name of PARAMETERS) url.searchParams.delete(name)
    if (url.hash.includes('=')) url.hash = ''
    window.history.replaceState(window.history.state, '', url)
  } else {
    const storedUrl = readText(KEY, 'session')
    if (storedUrl !== null) link = parseSignInParams(new URL(storedUrl, url))
  }
  return link
}

/** Stores the session of a link that has been redeemed, because the link itself does not work again. */
export function saveRedeemedLink(session: LinkSession): void {
  const url = new URL(window.location.href)
  url.hash = new URLSearchParams(session).toString()
  writeText(KEY, url.href, 'session')
}

export function forgetSignInParams(): void {
  link = null
  removeText(KEY, 'session')
}
