import type { ComponentType } from 'react'
import type { PageRoute } from './pages'

const arrived = new Map<PageRoute['load'], ComponentType>()

/** A page whose code has come before is drawn at once, with no sign of waiting in between. */
export const arrivedPage = (load: PageRoute['load']) => arrived.get(load)

/** Fetches a page's code and remembers that it is here. */
export async function fetchPage(load: PageRoute['load']): Promise<ComponentType> {
  const page = await load()
  arrived.set(load, page)
  return page
}
