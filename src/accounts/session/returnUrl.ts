import { onPhoneBridge } from '../../shell/device/bridge'
import { KESTANI_ORIGIN } from '../../shell/product/hosts'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { productOrigin } from '../../shell/sharing/siteOrigin'

/**
 * Returns the URL to which providers and e-mail links redirect. E-mails are opened in a browser, where the phone app's
 * own origin does not work, so the app uses the public web site. If 29 has no host of its own, its pages do not exist
 * on the web, and the second path is used.
 */
export function returnUrl(path: string | undefined, otherwise: string): string {
  const wanted = path && /^\/\S*$/.test(path) ? path : otherwise
  if (!onPhoneBridge()) return window.location.origin + wanted
  if (!isKestaniPage()) return productOrigin() + wanted
  return KESTANI_ORIGIN ? KESTANI_ORIGIN + wanted : productOrigin() + otherwise
}
