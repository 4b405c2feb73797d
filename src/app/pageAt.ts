import { matchPath } from 'react-router'
import { KESTANI_PAGES, MAIN_PAGES, type PageRoute } from './pages'

const PAGES = [...MAIN_PAGES, ...KESTANI_PAGES]
const byPath = new Map(PAGES.map((page) => [page.path, page]))

/** The page of an address. Most stand there as written; comparing all patterns costs a slow phone a visible moment. */
export const pageAt = (pathname: string): PageRoute | undefined =>
  byPath.get(pathname) ?? PAGES.find(({ path }) => matchPath(path, pathname))
