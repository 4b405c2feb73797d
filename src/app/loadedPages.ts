import type { ComponentType } from 'react'
import type { PageRoute } from './pages'

const loadedPages = new Map<PageRoute['load'], ComponentType>()

/** Returns a page whose code is already loaded, so that it renders immediately without a loading indicator. */
export const loadedPage = (load: PageRoute['load']) => loadedPages.get(load)

/** Loads the code of a page and stores the result. */
export async function fetchPage(load: PageRoute['load']): Promise<ComponentType> {
  const page = await load()
  loadedPages.set(load, page)
  return page
}
