import { useEffect } from 'react'
import { matchPath, useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** Pages from which players open a table. */
const PATHS_BEFORE_TABLE = [
  '/',
  '/lobby',
  '/play',
  '/signin',
  '/match-summary',
  '/private-table',
  '/private-room/:roomId',
  '/ranked',
  '/tournaments',
]

/** Delay before the table is prepared, because the current page's own pictures and code have priority. */
const PRELOAD_DELAY_MS = 1500

async function preloadTable() {
  const { prepareCardImages } = await import('../../cardart/prepareCardPictures')
  await prepareCardImages()
  await preloadPage(currentProduct().routes.play)
}

/**
 * Renders the card pictures and then loads the table before the player opens it, so that the first deal is animated
 * smoothly.
 */
export function CardPictureWarmUp() {
  const { pathname } = useLocation()
  const opensTable = PATHS_BEFORE_TABLE.some((path) => matchPath(path, pathname))
  useEffect(() => {
    if (!opensTable) return
    const timer = setTimeout(() => preloadTable().catch(() => {}), PRELOAD_DELAY_MS)
    return () => clearTimeout(timer)
  }, [opensTable])
  return null
}
