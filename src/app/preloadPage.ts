import { initialRedirectTarget } from './initialRedirect'
import { fetchPage } from './loadedPages'
import { loadLandingPage } from './loadPages'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

/** Returns the path of the first page, after the initial redirect. */
export const firstPath = () => new URL(initialRedirectTarget() ?? window.location.href, window.location.origin).pathname

/** Loads a page's code without waiting for the router. Resolves when the code is loaded, or if loading fails. */
export async function preloadPage(path: string): Promise<void> {
  // The paths are compared exactly. Patterns can only be matched by the router, which may not be loaded yet.
  const page = [...MAIN_PAGES, ...KESTANI_PAGES].find((page) => page.path === path)
  const load = path === '/' ? loadLandingPage : page?.load
  if (load) await fetchPage(load).catch(() => {})
}
