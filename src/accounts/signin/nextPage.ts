import { previousUrl } from '../../shell/history/pageHistory'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { currentProduct } from '../../shell/product/product'
import { parseUrl } from '../../shell/texts/parseUrl'

const PARAMETER = 'next'

/** Returns the path of a URL, or null if it belongs to another site. */
function parseOwnPath(text: string): string | null {
  const { origin } = window.location
  const url = parseUrl(text.startsWith('/') ? origin + text : text)
  // Browsers read a path that begins with two slashes as the address of another site.
  return url?.origin === origin && !url.pathname.startsWith('//') ? url.pathname + url.search : null
}

/**
 * Returns the page to open after signing in: the page from which the player came, such as the friends page, or the lobby
 * if that page only leads to the game. The URL can name the page, too, because links from e-mails open in a new tab.
 */
export function nextPage(): string {
  const { home, lobby, guestPlay, signIn, phoneSignIn, onboarding, matchSummary } = currentProduct().routes
  const requestedUrl = new URLSearchParams(window.location.search).get(PARAMETER)
  const url = requestedUrl ?? previousUrl()
  const path = url ? parseOwnPath(url) : null
  const skippedPages = [home, guestPlay, signIn, phoneSignIn, onboarding]
  // The summary shows the last match of this tab, and in Kestani 29 only once. E-mail links open in a new tab.
  const isFromEmail = requestedUrl !== null && window.location.pathname === signIn
  if (isFromEmail || isKestaniPage()) skippedPages.push(matchSummary)
  return path === null || skippedPages.some((page) => path.split('?')[0] === page) ? lobby : path
}

/** Returns the URL of a sign-in page that opens `next` afterwards. The URL keeps other parameters, such as invite codes. */
export function signInUrl(signInPath: string, next: string): string {
  const query = new URLSearchParams(window.location.search)
  query.delete(PARAMETER)
  if (next !== currentProduct().routes.lobby) query.set(PARAMETER, next)
  return signInPath + (String(query) && `?${query}`)
}
