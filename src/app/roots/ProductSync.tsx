import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'

/**
 * Updates colours and tab title when the player switches between 304 and Kestani 29. Pages set their own titles after
 * that.
 */
export function ProductSync() {
  useLocation()
  const { id, documentTitle } = currentProduct()
  useLayoutEffect(() => {
    document.documentElement.dataset.product = id
    document.title = documentTitle
  }, [id, documentTitle])
  return null
}
