import { BootSplash } from '../../shell/overlays/BootSplash'
import { CookieConsent } from '../../shell/overlays/CookieConsent'
import { InstallPrompt } from '../../shell/overlays/InstallPrompt'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'

/** What lives as long as the visit, beside whichever page is open. */
export function RootsBeforePage() {
  return (
    <>
      <BootSplash />
      <OrientationGate />
      <BodyRouteClassSync />
      <InviteDeepLinkListener />
    </>
  )
}

export function RootsAfterPage() {
  return (
    <>
      <CookieConsent />
      <InstallPrompt />
    </>
  )
}
