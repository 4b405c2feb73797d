import { fetchPage } from './arrivedPages'
import { initialRedirectTarget } from './initialRedirect'
import { loadLandingPage } from './loadPages'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

/** Returns the path of the first page, after the initial redirect. */
export const firstPath = () => new URL(initialRedirectTarget() ?? window.location.href, window.location.origin).pathname

/**
 * Loads a page's code before the router, which may still be loading. Resolves when the code is loaded, or if loading
 * fails.
 */
export async function preloadPage(path: string): Promise<void> {
  // An exact comparison, because the router, which knows patterns, may not be loaded yet.
  const page = [...MAIN_PAGES, ...KESTANI_PAGES].find((known) => known.path === path)
  const load = path === '/' ? loadLandingPage : page?.load
  if (load) await fetchPage(load).catch(() => {})
}
