import type { ComponentType } from 'react'
import type { PageRoute } from './pages'

const arrived = new Map<PageRoute['load'], ComponentType>()

/** Returns a page whose code is already loaded, so that it renders immediately without a loading indicator. */
export const arrivedPage = (load: PageRoute['load']) => arrived.get(load)

/** Loads the code of a page and stores the result. */
export async function fetchPage(load: PageRoute['load']): Promise<ComponentType> {
  const page = await load()
  arrived.set(load, page)
  return page
}
