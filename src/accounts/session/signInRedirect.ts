import { readText, removeText, writeText } from '../../shell/storage/storage'

/** What a provider or an e-mail link has added to the URL. */
type SignInRedirect =
  | { kind: 'code'; code: string }
  | { kind: 'session'; session: { access_token: string; refresh_token: string }; isNewPassword: boolean }
  | { kind: 'error'; reason: string }

/** This page passes the sign-in code on to the phone app, so the code stays in its URL. */
export const SIGN_IN_BRIDGE_PATH = '/auth/native-callback'

/** Storage key of the URL's parameters. They stay stored until the sign-in ends, because the page can be reloaded. */
const KEY = 'velmora304:signInRedirect'
const PARAMETERS = ['code', 'token_hash', 'access_token', 'error', 'error_code', 'error_description']
/** Other codes in URLs, such as those of tables, are shorter. */
const MIN_CODE_LENGTH = 20

let parameters: string | null = null

function parseRedirect({ searchParams, hash }: URL): SignInRedirect | null {
  const fragment = new URLSearchParams(hash.slice(1))
  const find = (name: string) => searchParams.get(name) ?? fragment.get(name)
  const [access_token, refresh_token] = [fragment.get('access_token'), fragment.get('refresh_token')]
  if (access_token && refresh_token)
    return { kind: 'session', session: { access_token, refresh_token }, isNewPassword: find('type') === 'recovery' }
  // The game's e-mails contain no links with a hashed token.
  if (['error', 'error_code', 'token_hash', 'access_token'].some(find))
    return { kind: 'error', reason: find('error_description') ?? '' }
  const code = searchParams.get('code') ?? ''
  return code.length < MIN_CODE_LENGTH ? null : { kind: 'code', code }
}

/**
 * Returns the sign-in with which the page was opened, until `endSignInRedirect` is called. The first call removes it from
 * the URL, which analytics and advertising scripts can read.
 */
export function readSignInRedirect(): SignInRedirect | null {
  const url = new URL(window.location.href)
  if (url.pathname === SIGN_IN_BRIDGE_PATH) return null
  if (parseRedirect(url)) {
    parameters = url.search + url.hash
    writeText(KEY, parameters, 'session')
    for (const name of PARAMETERS) url.searchParams.delete(name)
    if (PARAMETERS.some((name) => new URLSearchParams(url.hash.slice(1)).has(name))) url.hash = ''
    window.history.replaceState(window.history.state, '', url)
  }
  parameters ??= readText(KEY, 'session')
  return parameters === null ? null : parseRedirect(new URL(parameters, window.location.origin))
}

export function endSignInRedirect(): void {
  parameters = null
  removeText(KEY, 'session')
}

/** Lets the sign-in page explain that the link did not sign the player in. */
export function failSignInRedirect(): void {
  parameters = '?error=link'
  writeText(KEY, parameters, 'session')
}
