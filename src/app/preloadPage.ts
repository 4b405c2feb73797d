import { matchPath } from 'react-router'
import { initialRedirectTarget } from './initialRedirect'
import { loadFonts } from './loadFonts'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

/** Asks for the first page's code while start-up still waits for other things; the router asks again. */
export function preloadPage() {
  const { pathname } = new URL(initialRedirectTarget() ?? window.location.href, window.location.origin)
  const page = [...MAIN_PAGES, ...KESTANI_PAGES].find(({ path }) => matchPath(path, pathname))
  const loading = page?.load?.()
  // A task of its own, after the requests for code: start-up is a long one on a slow phone.
  setTimeout(loadFonts, 0)
  return loading
}
