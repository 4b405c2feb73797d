import { useEffect } from 'react'
import { matchPath, useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** From here players go to a table. */
const ROOMS_BEFORE_TABLE = [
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

/** The page's own pictures and code come first. */
const AFTER_PAGE_MS = 1500

async function prepareTable() {
  const { prepareCardPictures } = await import('../../cardart/prepareCardPictures')
  await prepareCardPictures()
  await preloadPage(currentProduct().routes.play)
}

/** Draws the cards while the player is still on the way to the table, then fetches it: the first deal runs smoothly. */
export function DeckPreparation() {
  const { pathname } = useLocation()
  const leadsToTable = ROOMS_BEFORE_TABLE.some((path) => matchPath(path, pathname))
  useEffect(() => {
    if (!leadsToTable) return
    const timer = setTimeout(() => prepareTable().catch(() => {}), AFTER_PAGE_MS)
    return () => clearTimeout(timer)
  }, [leadsToTable])
  return null
}
