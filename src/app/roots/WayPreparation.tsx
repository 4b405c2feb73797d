import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** The page's own pictures and code come first. */
const AFTER_PAGE_MS = 4000

/** Where a player goes from here who may have lost the connection in a match meanwhile. */
function waysOnFrom(pathname: string): readonly string[] {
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

/** Fetches, while there is a connection, the way out of a page that does not arrive, and at a table what follows the match. */
export function WayPreparation() {
  const { pathname } = useLocation()
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const way of waysOnFrom(pathname)) preloadPage(way)
    }, AFTER_PAGE_MS)
    return () => clearTimeout(timer)
  }, [pathname])
  return null
}
