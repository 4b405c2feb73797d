import { onPhoneBridge } from '../../shell/device/bridge'
import { KESTANI_ORIGIN } from '../../shell/product/hosts'
import { isKestaniPage } from '../../shell/product/isKestaniContext'
import { productOrigin } from '../../shell/sharing/siteOrigin'

/**
 * Where a provider or a link from an e-mail returns to. Mails are read in a browser, where the address of the phone
 * app's own page leads nowhere; and the main site has no pages of 29, so without a site of its own `otherwise` holds.
 */
export function returnUrl(path: string | undefined, otherwise: string): string {
  const wanted = path && /^\/\S*$/.test(path) ? path : otherwise
  if (!onPhoneBridge()) return window.location.origin + wanted
  if (!isKestaniPage()) return productOrigin() + wanted
  return KESTANI_ORIGIN ? KESTANI_ORIGIN + wanted : productOrigin() + otherwise
}
