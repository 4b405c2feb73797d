import { matchPath } from 'react-router'
import { KESTANI_PAGES, MAIN_PAGES } from './pages'

const PATHS = Object.keys({ ...MAIN_PAGES, ...KESTANI_PAGES })
const knownPaths = new Set(PATHS)

/**
 * Returns the path in the list of pages that a URL's path matches. Most paths match exactly; comparing all patterns is
 * noticeably slow on phones.
 */
export const pagePathAt = (pathname: string): string | undefined =>
  knownPaths.has(pathname) ? pathname : PATHS.find((path) => matchPath(path, pathname))
