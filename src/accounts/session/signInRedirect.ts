const REDIRECT_PARAMETERS = ['code', 'error', 'error_code', 'error_description']

/**
 * What a provider or an e-mail link has added to the URL: an unused code, an error, or the session of a link for a new
 * password.
 */
type SignInRedirect =
  | { kind: 'code' | 'error'; reason: string }
  | { kind: 'recovery'; reason: string; session: { access_token: string; refresh_token: string } }

export function readSignInRedirect(): SignInRedirect | null {
  const { search, hash } = window.location
  const query = new URLSearchParams(search)
  const fragment = new URLSearchParams(hash.slice(1))
  if (query.has('error') || fragment.has('error')) {
    const reason = query.get('error_description') ?? fragment.get('error_description') ?? ''
    return { kind: 'error', reason }
  }
  const [access_token, refresh_token] = [fragment.get('access_token'), fragment.get('refresh_token')]
  if (fragment.get('type') === 'recovery' && access_token && refresh_token)
    return { kind: 'recovery', reason: '', session: { access_token, refresh_token } }
  return query.has('code') ? { kind: 'code', reason: '' } : null
}

/**
 * Returns the parameters that a provider or an e-mail link has added to the URL. Removes them from the URL, so that
 * they are not handled again after a reload.
 */
export function consumeSignInRedirect(): SignInRedirect | null {
  const result = readSignInRedirect()
  if (!result) return null
  const url = new URL(window.location.href)
  for (const name of REDIRECT_PARAMETERS) url.searchParams.delete(name)
  if (/(^#|&)(error|access_token)=/.test(url.hash)) url.hash = ''
  window.history.replaceState(window.history.state, '', url)
  return result
}
