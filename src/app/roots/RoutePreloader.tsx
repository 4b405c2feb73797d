import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { preloadComponents } from '../../shell/controls/lazyComponent'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** Delay before other pages are preloaded, because the current page's own pictures and code have priority. */
const PRELOAD_DELAY_MS = 4000

/**
 * Returns the pages that a player is likely to open next. They must also open if the connection is lost during a match.
 * Tables come with their summary, and `TableWarmUp` loads them earlier.
 */
function nextRoutes(pathname: string): readonly string[] {
  const { home, lobby, play, matchSummary, tutorial } = currentProduct().routes
  if (pathname === tutorial) return [play, lobby, home]
  if ([play, matchSummary].includes(pathname)) return [lobby, home]
  return ['/zoze/play', '/zoze/match-summary'].includes(pathname) ? ['/zoze/lobby', home] : [home]
}

/** Preloads the pages that the player is likely to open next, so that they also open without a connection. */
export function RoutePreloader() {
  const { pathname } = useLocation()
  useEffect(() => {
    const timer = setTimeout(() => {
      Promise.all(nextRoutes(pathname).map((route) => preloadPage(route))).then(preloadComponents)
    }, PRELOAD_DELAY_MS)
    return () => clearTimeout(timer)
  }, [pathname])
  return null
}
