import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** Delay before other pages are preloaded, because the current page's own pictures and code have priority. */
const PRELOAD_DELAY_MS = 4000

/**
 * Returns the pages that a player is likely to open next. They must also open if the connection is lost during a match.
 */
function nextRoutes(pathname: string): readonly string[] {
  const { home, lobby, play, matchSummary, tutorial } = currentProduct().routes
  switch (pathname) {
    case play:
      return [matchSummary, lobby, home]
    case matchSummary:
      return [lobby, play, home]
    case tutorial:
      return [play, lobby, home]
    case '/zoze/play':
      return ['/zoze/match-summary', '/zoze/lobby', home]
    case '/zoze/match-summary':
      return ['/zoze/lobby', '/zoze/play', home]
    default:
      return [home]
  }
}

/** Preloads the pages that the player is likely to open next, so that they also open without a connection. */
export function RoutePreloader() {
  const { pathname } = useLocation()
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const route of nextRoutes(pathname)) preloadPage(route)
    }, PRELOAD_DELAY_MS)
    return () => clearTimeout(timer)
  }, [pathname])
  return null
}
