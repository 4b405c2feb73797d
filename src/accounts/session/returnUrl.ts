import { isPhoneApp } from '../../shell/device/bridge'
import { KESTANI_ORIGIN } from '../../shell/product/hosts'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { productOrigin } from '../../shell/sharing/siteOrigin'

/**
 * Returns the URL to which sign-in providers and e-mail links redirect. The phone app uses the public web site, because
 * e-mails open in a browser, where the app's own origin does not work. `fallbackPath` replaces an invalid path. In the
 * app, it also replaces all paths of Kestani 29 while that game has no web site of its own.
 */
export function returnUrl(path: string | undefined, fallbackPath: string): string {
  const validPath = path && /^\/\S*$/.test(path) ? path : fallbackPath
  if (!isPhoneApp()) return window.location.origin + validPath
  if (!isKestaniPage()) return productOrigin() + validPath
  return KESTANI_ORIGIN ? KESTANI_ORIGIN + validPath : productOrigin() + fallbackPath
}
