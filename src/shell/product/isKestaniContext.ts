import { KESTANI_HOSTS } from './hosts'
import { isAtOrBelow } from './isAtOrBelow'

/**
 * Whether the page was opened on the domain of Kestani 29, which also serves some pages of Velmora 304, such as private
 * tables.
 */
export const isKestaniHost = (): boolean =>
  typeof window !== 'undefined' && KESTANI_HOSTS.includes(window.location.hostname.toLowerCase())

/** Whether the current page belongs to Kestani 29, on any domain. */
export function isKestaniPage(): boolean {
  if (typeof window === 'undefined') return false
  const { pathname } = window.location
  // On the domain of Kestani 29, "/" is the landing page of that game.
  return isAtOrBelow(pathname, ['/kestani29']) || (pathname === '/' && isKestaniHost())
}

/** Whether the player is using Kestani 29: any page on its own domain, or one of its pages on another domain. */
export const isKestaniContext = (): boolean => isKestaniHost() || isKestaniPage()
