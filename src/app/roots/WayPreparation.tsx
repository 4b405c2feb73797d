import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** The page's own pictures and code come first. */
const AFTER_PAGE_MS = 4000

/** Fetches, while there is a connection, the way out of a page that does not arrive, and during a match its summary. */
export function WayPreparation() {
  const { pathname } = useLocation()
  const { home, play, matchSummary } = currentProduct().routes
  const isPlaying = pathname === play
  useEffect(() => {
    const ways = isPlaying ? [matchSummary, home] : [home]
    const timer = setTimeout(() => {
      for (const way of ways) preloadPage(way)?.catch(() => {})
    }, AFTER_PAGE_MS)
    return () => clearTimeout(timer)
  }, [isPlaying, matchSummary, home])
  return null
}
