import { fetchPage } from './arrivedPages'
import { initialRedirectTarget } from './initialRedirect'
import { loadLandingPage } from './loadPages'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

/** The path that the first address leads to. */
export const firstPath = () => new URL(initialRedirectTarget() ?? window.location.href, window.location.origin).pathname

/** Asks for a page's code before the router does, which may still be on its way. Ends when it is here, or won't come. */
export async function preloadPage(path: string): Promise<void> {
  // Compared as written: the router, which knows patterns, may not be here yet.
  const page = [...MAIN_PAGES, ...KESTANI_PAGES].find((known) => known.path === path)
  const load = path === '/' ? loadLandingPage : page?.load
  if (load) await fetchPage(load).catch(() => {})
}
