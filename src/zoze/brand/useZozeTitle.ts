import { useEffect } from 'react'
import { currentProduct } from '../../shell/product/product'

/** Shows the game's name in the browser tab while one of its pages is open. */
export function useZozeTitle(): void {
  useEffect(() => {
    document.title = 'Sarvel · Orvelle Games'
    return () => {
      document.title = currentProduct().documentTitle
    }
  }, [])
}
