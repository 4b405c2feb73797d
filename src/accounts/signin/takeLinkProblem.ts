/**
 * A link from an e-mail that signed nobody in leaves its code or its error in the address. Answers what to tell the
 * player, once: the address is cleaned, so that a reload does not say it again.
 */
export function takeLinkProblem(): string | null {
  const url = new URL(window.location.href)
  const fragment = new URLSearchParams(url.hash.slice(1))
  if (!url.searchParams.has('code') && !url.searchParams.has('error') && !fragment.has('error')) return null
  for (const name of ['code', 'error', 'error_code', 'error_description']) url.searchParams.delete(name)
  if (fragment.has('error')) url.hash = ''
  window.history.replaceState(window.history.state, '', url)
  return "That link didn't sign you in — it may have expired, or belong to another browser. Sign in here, or ask for a new link."
}
