import { useEffect } from 'react'
import { currentProduct } from '../../shell/product/product'

/** The browser's tab names this game while one of its pages is open. */
export function useZozeTitle(): void {
  useEffect(() => {
    document.title = 'Sarvel · Orvelle Games'
    return () => {
      document.title = currentProduct().documentTitle
    }
  }, [])
}
