import { matchPath } from 'react-router'
import { KESTANI_PAGES, MAIN_PAGES, type PageRoute } from './pages'

const PAGES = [...MAIN_PAGES, ...KESTANI_PAGES]
const pageByPath = new Map(PAGES.map((page) => [page.path, page]))

/** Returns the page for a path. Most paths match exactly; comparing all patterns is noticeably slow on phones. */
export const pageAt = (pathname: string): PageRoute | undefined =>
  pageByPath.get(pathname) ?? PAGES.find(({ path }) => matchPath(path, pathname))
