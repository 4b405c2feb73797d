import { onPhoneBridge } from '../device/bridge'
import { PUBLIC_ORIGIN } from '../product/hosts'
import { isKestaniHost } from '../product/isKestaniContext'

/** The product's web address; a deployment that names none is its own. */
export function productOrigin(): string {
  return PUBLIC_ORIGIN ?? (typeof window === 'undefined' ? '' : window.location.origin)
}

/** Where a shared link leads: this page's own site, unless a friend could not open it there. */
export function publicSiteOrigin(): string {
  if (typeof window === 'undefined') return productOrigin()
  const { protocol, hostname, origin } = window.location
  const isPublic = protocol === 'https:' && !['localhost', '127.0.0.1', ''].includes(hostname.toLowerCase())
  return isPublic && !onPhoneBridge() ? origin : productOrigin()
}

/** The site whose front page is that of 304, for links that lead there. */
export const frontPageOrigin = () => (isKestaniHost() ? productOrigin() : publicSiteOrigin())

/** Percent-encodes a value for a link. Half a character pair, which no address can hold, becomes U+FFFD. */
export const encodePart = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))
