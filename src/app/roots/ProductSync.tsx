import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { pageTitleAt } from '../pageTitles'

/**
 * Updates the title of the browser tab for each page, and the colours when the player switches between 304 and Kestani
 * 29. The pages of Kestani 29 set their own titles after that.
 */
export function ProductSync() {
  const { pathname } = useLocation()
  const { id } = currentProduct()
  const title = pageTitleAt(pathname)
  useLayoutEffect(() => {
    document.documentElement.dataset.product = id
  }, [id])
  useLayoutEffect(() => {
    document.title = title
  }, [title])
  return null
}
