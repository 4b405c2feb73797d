import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'

/** Whoever crosses from one product to the other finds its colours and its name in the tab; pages name themselves after. */
export function ProductSync() {
  useLocation()
  const { id, documentTitle } = currentProduct()
  useLayoutEffect(() => {
    document.documentElement.dataset.product = id
    document.title = documentTitle
  }, [id, documentTitle])
  return null
}
