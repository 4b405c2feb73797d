import { initialRedirectTarget } from './initialRedirect'
import { loadFonts } from './loadFonts'
import { loadLandingPage } from './loadLandingPage'
import { pageAt } from './pageAt'

/** Asks for the first page's code while start-up still waits for other things; the router asks again. */
export function preloadPage() {
  const { pathname } = new URL(initialRedirectTarget() ?? window.location.href, window.location.origin)
  const loading = pathname === '/' ? loadLandingPage() : pageAt(pathname)?.load?.()
  // A task of its own, after the requests for code: start-up is a long one on a slow phone.
  setTimeout(loadFonts, 0)
  return loading
}
