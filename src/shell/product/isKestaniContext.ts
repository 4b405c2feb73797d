import { KESTANI_HOSTS } from './hosts'
import { isAtOrBelow } from './isAtOrBelow'

/** Whether the page runs on the 29 app's own host. That host also serves some pages of 304, such as private tables. */
export const isKestaniHost = (): boolean =>
  typeof window !== 'undefined' && KESTANI_HOSTS.includes(window.location.hostname.toLowerCase())

/** Whether the current page belongs to the 29 app, on any host. */
export function isKestaniPage(): boolean {
  if (typeof window === 'undefined') return false
  const { pathname } = window.location
  // On the 29 app's host, "/" is the landing page of 29.
  return isAtOrBelow(pathname, ['/kestani29']) || (pathname === '/' && isKestaniHost())
}

/** Whether the player is using the 29 app: any page on its host, or one of its pages on another host. */
export const isKestaniContext = (): boolean => isKestaniHost() || isKestaniPage()
