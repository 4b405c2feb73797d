import { TierPromotionCinematic } from '../../accounts/tiers/TierPromotionCinematic'
import { BootSplash } from '../../shell/overlays/BootSplash'
import { CookieConsent } from '../../shell/overlays/CookieConsent'
import { InstallPrompt } from '../../shell/overlays/InstallPrompt'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { FirstSigninTracker } from './FirstSigninTracker'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'
import { OnboardingServerSync } from './OnboardingServerSync'

/** What lives as long as the visit, beside whichever page is open. */
export function RootsBeforePage() {
  return (
    <>
      <BootSplash />
      <OrientationGate />
      <BodyRouteClassSync />
      <FirstSigninTracker />
      <OnboardingServerSync />
      <InviteDeepLinkListener />
    </>
  )
}

export function RootsAfterPage() {
  return (
    <>
      <CookieConsent />
      <InstallPrompt />
      <TierPromotionCinematic />
    </>
  )
}
