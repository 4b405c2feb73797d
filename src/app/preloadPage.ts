import { initialRedirectTarget } from './initialRedirect'
import { loadLandingPage } from './loadPages'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

/** The path that the first address leads to. */
export const firstPath = () => new URL(initialRedirectTarget() ?? window.location.href, window.location.origin).pathname

/** Asks for the first page's code while the application itself is still on its way; the router asks again. */
export function preloadPage(path: string) {
  if (path === '/') return loadLandingPage()
  // Compared as written: the router, which knows patterns, is not here yet.
  return [...MAIN_PAGES, ...KESTANI_PAGES].find((page) => page.path === path)?.load?.()
}
