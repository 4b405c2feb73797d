import { isPhoneApp } from '../device/bridge'
import { PUBLIC_ORIGIN } from '../product/hosts'
import { isKestaniHost } from '../product/isKestaniContext'

/** Returns the product's public origin. Default: the current origin. */
export function productOrigin(): string {
  return PUBLIC_ORIGIN ?? (typeof window === 'undefined' ? '' : window.location.origin)
}

/**
 * Returns the origin for shared links: the current one, unless friends cannot open it, as on localhost or in the phone
 * app.
 */
export function publicSiteOrigin(): string {
  if (typeof window === 'undefined') return productOrigin()
  const { protocol, hostname, origin } = window.location
  const isPublic = protocol === 'https:' && !['localhost', '127.0.0.1', ''].includes(hostname.toLowerCase())
  return isPublic && !isPhoneApp() ? origin : productOrigin()
}

/** Returns the origin on which "/" is the landing page of Velmora 304. */
export const frontPageOrigin = () => (isKestaniHost() ? productOrigin() : publicSiteOrigin())

/**
 * Percent-encodes a value for a URL. Half a surrogate pair is replaced with U+FFFD, because `encodeURIComponent` throws
 * an error for it.
 */
export const encodeUrlPart = (text: string) => encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'))
