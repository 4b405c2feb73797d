import { useEffect } from 'react'
import { currentProduct } from '../../shell/product/product'
import { preloadPage } from '../preloadPage'

/** The page's own pictures and code come first. */
const AFTER_PAGE_MS = 4000

/** Fetches the way out of a page that does not arrive, while there is a connection. */
export function HomePreparation() {
  useEffect(() => {
    const timer = setTimeout(() => preloadPage(currentProduct().routes.home)?.catch(() => {}), AFTER_PAGE_MS)
    return () => clearTimeout(timer)
  }, [])
  return null
}
