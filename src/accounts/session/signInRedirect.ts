const REDIRECT_PARAMETERS = ['code', 'error', 'error_code', 'error_description']

/** Parameters that a provider or an e-mail link has added to the URL: an unused code or an error. */
export type SignInRedirect = { kind: 'code' | 'error'; reason: string }

export function readSignInRedirect(): SignInRedirect | null {
  const { search, hash } = window.location
  const query = new URLSearchParams(search)
  const fragment = new URLSearchParams(hash.slice(1))
  if (query.has('error') || fragment.has('error')) {
    const reason = query.get('error_description') ?? fragment.get('error_description') ?? ''
    return { kind: 'error', reason }
  }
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
  if (new URLSearchParams(url.hash.slice(1)).has('error')) url.hash = ''
  window.history.replaceState(window.history.state, '', url)
  return result
}
