import { onPhoneBridge } from '../../shell/device/bridge'
import { KESTANI_ORIGIN } from '../../shell/product/hosts'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { productOrigin } from '../../shell/sharing/siteOrigin'

/**
 * Returns the URL to which providers and e-mail links redirect. The phone app's own origin does not work in e-mails,
 * which are opened in a browser, so the public web site is used. That site has no pages of 29; without a separate host
 * for 29, the path `otherwise` is used.
 */
export function returnUrl(path: string | undefined, otherwise: string): string {
  const wanted = path && /^\/\S*$/.test(path) ? path : otherwise
  if (!onPhoneBridge()) return window.location.origin + wanted
  if (!isKestaniPage()) return productOrigin() + wanted
  return KESTANI_ORIGIN ? KESTANI_ORIGIN + wanted : productOrigin() + otherwise
}
