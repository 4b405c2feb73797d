import { KESTANI_HOSTS } from './hosts'
import { isAtOrBelow } from './isAtOrBelow'

/** Whether the page shows the 29 app: by its own host, or by its paths on any other. */
export function isKestaniContext(): boolean {
  if (typeof window === 'undefined') return false
  const { hostname, pathname } = window.location
  return KESTANI_HOSTS.includes(hostname.toLowerCase()) || isAtOrBelow(pathname, ['/kestani29'])
}
