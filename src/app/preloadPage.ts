import { initialRedirectTarget } from './initialRedirect'
import { pageOf } from './pages'

/** Returns the URL of the first page, after the initial redirect. */
export const firstUrl = () => new URL(initialRedirectTarget() ?? window.location.href, window.location.origin)

/**
 * Loads a page's code without waiting for the router. Resolves when the code is loaded, or if loading fails. Pages with
 * parameters in their path are not found, because only the router can match them, which may not be loaded yet.
 */
export async function preloadPage(path: string, search = ''): Promise<void> {
  await pageOf(path, search)
    ?.load()
    .catch(() => {})
}
