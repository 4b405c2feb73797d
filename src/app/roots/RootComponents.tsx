import { lazy, Suspense } from 'react'
import { NotificationKeeper } from '../../lobby/notifications/NotificationKeeper'
import { BootSplash } from '../../shell/overlays/BootSplash'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { PresenceKeeper } from '../../social/presence/PresenceKeeper'
import { firstPageDrawn } from '../firstScreen/firstScreen'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { FirstSigninTracker } from './FirstSigninTracker'
import { guarded } from './guarded'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'
import { OnboardingServerSync } from './OnboardingServerSync'
import { ProductSync } from './ProductSync'

/** What lives as long as the visit, beside whichever page is open. */
const BEFORE_PAGE = [
  BootSplash,
  OrientationGate,
  BodyRouteClassSync,
  ProductSync,
  FirstSigninTracker,
  OnboardingServerSync,
  InviteDeepLinkListener,
  NotificationKeeper,
  PresenceKeeper,
]

export const RootsBeforePage = () => guarded(BEFORE_PAGE)

const LateRoots = lazy(async () => {
  await firstPageDrawn
  return import('./RootsAfterPage').then(
    (module) => ({ default: module.RootsAfterPage }),
    // A lost connection takes notices away, not the page.
    () => ({ default: () => [] }),
  )
})

export const RootsAfterPage = () => (
  <Suspense>
    <LateRoots />
  </Suspense>
)
