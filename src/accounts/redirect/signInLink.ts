import { readText, removeText, writeText } from '../../shell/storage/storage'

export type LinkSession = { access_token: string; refresh_token: string }

/** A sign-in that begins with the URL of the page. */
export type SignInLink =
  /** From an e-mail. The address is confirmed already; the code signs in only the browser in which the player signed up. */
  | { kind: 'confirmation'; code: string }
  /** A sign-in provider has redirected to the game. */
  | { kind: 'provider'; code: string }
  /** From an e-mail, for any browser. */
  | { kind: 'new-password' | 'session'; session: LinkSession }
  /** The provider or the backend has refused the sign-in. */
  | { kind: 'refused'; reason: string }

/** This page passes the sign-in code on to the phone app, so the code stays in its URL. */
export const SIGN_IN_BRIDGE_PATH = '/auth/native-callback'

const PARAMETERS = ['code', 'token_hash', 'access_token', 'error', 'error_code', 'error_description']
/** Other codes in URLs, such as those of tables, are shorter. */
const MIN_CODE_LENGTH = 20

/** Hosted backends and providers use the query for some parameters, and the fragment for others. */
export function parseSignInLink({ pathname, searchParams, hash }: URL): SignInLink | null {
  if (pathname === SIGN_IN_BRIDGE_PATH) return null
  const fragment = new URLSearchParams(hash.slice(1))
  const find = (name: string) => searchParams.get(name) ?? fragment.get(name)
  const [access_token, refresh_token] = [fragment.get('access_token'), fragment.get('refresh_token')]
  if (access_token && refresh_token)
    return {
      kind: find('type') === 'recovery' ? 'new-password' : 'session',
      session: { access_token, refresh_token },
    }
  // The game's e-mails contain no links with a hashed token.
  if (['error', 'error_code', 'token_hash', 'access_token'].some(find))
    return { kind: 'refused', reason: find('error_description') ?? '' }
  const code = searchParams.get('code') ?? ''
  if (code.length < MIN_CODE_LENGTH) return null
  return { kind: pathname.endsWith('/signin') ? 'confirmation' : 'provider', code }
}

/** Session storage key of the URL. It is stored until the sign-in ends, because the page can be reloaded before. */
const KEY = 'velmora304:signInRedirect'

let link: SignInLink | null | undefined

/**
 * Returns the sign-in with which the page was opened, until `forgetSignInLink` is called. The first call removes it from
 * the URL, which analytics and advertising scripts can read.
 */
export function readSignInLink(): SignInLink | null {
  if (link !== undefined) return link
  const url = new URL(window.location.href)
  link = parseSignInLink(url)
  if (link) {
    writeText(KEY, url.href, 'session')
    for (const name of PARAMETERS) url.searchParams.delete(name)
    if (url.hash.includes('=')) url.hash = ''
    window.history.replaceState(window.history.state, '', url)
  } else {
    const storedUrl = readText(KEY, 'session')
    if (storedUrl !== null) link = parseSignInLink(new URL(storedUrl, url))
  }
  return link
}

export function forgetSignInLink(): void {
  link = null
  removeText(KEY, 'session')
}
