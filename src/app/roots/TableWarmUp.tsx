import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { preloadComponents } from '../../shell/controls/lazyComponent'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** Delay before the table is prepared, because the current page's own pictures and code have priority. */
const PRELOAD_DELAY_MS = 1500

/** Returns the path of the table to which a page leads. */
function tableAfter(pathname: string): string | undefined {
  if (['/zoze/lobby', '/zoze/match-summary'].includes(pathname)) return '/zoze/play'
  const { home, lobby, play, guestPlay, signIn, matchSummary, privateTable, ranked, tournaments } =
    currentProduct().routes
  const leadsToTable =
    [home, lobby, guestPlay, signIn, matchSummary, privateTable, ranked, tournaments].includes(pathname) ||
    pathname.startsWith('/private-room/')
  return leadsToTable ? play : undefined
}

async function prepareCards() {
  const { prepareCardImages } = await import('../../cardart/prepareCardPictures')
  await prepareCardImages()
}

/**
 * Loads the table and renders the card pictures before the player opens a match. It then also opens without a
 * connection, and the first deal is animated smoothly.
 */
export function TableWarmUp() {
  const table = tableAfter(useLocation().pathname)
  useEffect(() => {
    if (!table) return
    const timer = setTimeout(() => {
      preloadPage(table).then(preloadComponents)
      // Zoze has cards of its own.
      if (!table.startsWith('/zoze')) prepareCards().catch(() => {})
    }, PRELOAD_DELAY_MS)
    return () => clearTimeout(timer)
  }, [table])
  return null
}
