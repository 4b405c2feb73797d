import { KESTANI_HOSTS } from './hosts'
import { isAtOrBelow } from './isAtOrBelow'

/** Whether this is the 29 app's own host. Friends' tables and other pages of 304 open there, too. */
export const isKestaniHost = (): boolean =>
  typeof window !== 'undefined' && KESTANI_HOSTS.includes(window.location.hostname.toLowerCase())

/** Whether the open page belongs to the 29 app, on whichever host. */
export function isKestaniPage(): boolean {
  if (typeof window === 'undefined') return false
  const { pathname } = window.location
  // The front page is the host's own.
  return isAtOrBelow(pathname, ['/kestani29']) || (pathname === '/' && isKestaniHost())
}

/** Whether a visitor has come to the 29 app: to its host, or to one of its pages on any other. */
export const isKestaniContext = (): boolean => isKestaniHost() || isKestaniPage()
