const PARAMETERS = ['code', 'error', 'error_code', 'error_description']

/** What a provider, or a link from an e-mail, has left in the address: a code that nobody has taken, or a refusal. */
export type SignInAnswer = { kind: 'code' | 'refusal'; reason: string }

export function readSignInAnswer(): SignInAnswer | null {
  const { search, hash } = window.location
  const query = new URLSearchParams(search)
  const fragment = new URLSearchParams(hash.slice(1))
  if (query.has('error') || fragment.has('error')) {
    const reason = query.get('error_description') ?? fragment.get('error_description') ?? ''
    return { kind: 'refusal', reason }
  }
  return query.has('code') ? { kind: 'code', reason: '' } : null
}

/** Reads it for the last time: the address is cleaned, so that a reload does not say it again. */
export function takeSignInAnswer(): SignInAnswer | null {
  const answer = readSignInAnswer()
  if (!answer) return null
  const url = new URL(window.location.href)
  for (const name of PARAMETERS) url.searchParams.delete(name)
  if (new URLSearchParams(url.hash.slice(1)).has('error')) url.hash = ''
  window.history.replaceState(window.history.state, '', url)
  return answer
}
