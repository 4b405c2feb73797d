import { isPhoneApp } from '../../shell/device/bridge'
import { KESTANI_ORIGIN } from '../../shell/product/hosts'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { productOrigin } from '../../shell/sharing/siteOrigin'

/**
 * Returns the URL to which providers and e-mail links redirect. E-mails are opened in a browser, where the phone app's
 * own origin does not work, so the app uses the public web site. If 29 has no host of its own, its pages do not exist
 * on the web, and the second path is used.
 */
export function returnUrl(path: string | undefined, fallbackPath: string): string {
  const validPath = path && /^\/\S*$/.test(path) ? path : fallbackPath
  if (!isPhoneApp()) return window.location.origin + validPath
  if (!isKestaniPage()) return productOrigin() + validPath
  return KESTANI_ORIGIN ? KESTANI_ORIGIN + validPath : productOrigin() + fallbackPath
}
