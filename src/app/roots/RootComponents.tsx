import { lazy, Suspense } from 'react'
import { AccountSwitchQuestion } from '../../accounts/redirect/AccountSwitchQuestion'
import { downloadWithRetries } from '../../shell/hooks/scheduling'
import { BootSplash } from '../../shell/overlays/BootSplash'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { firstPageRendered } from '../firstScreen/firstScreen'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { FirstSigninTracker } from './FirstSigninTracker'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'
import { ProductSync } from './ProductSync'
import { withErrorBoundaries } from './withErrorBoundaries'

/** Components that exist on every page during the whole visit. They are rendered from the start. */
const EARLY_COMPONENTS = [
  BootSplash,
  OrientationGate,
  BodyRouteClassSync,
  ProductSync,
  FirstSigninTracker,
  InviteDeepLinkListener,
  AccountSwitchQuestion,
]

export const EarlyRoots = () => withErrorBoundaries(EARLY_COMPONENTS)

/** The components that are rendered after the page, which works without them. */
const LazyRoots = lazy(async () => {
  await firstPageRendered
  const { DeferredComponents } = await downloadWithRetries(() => import('./DeferredComponents'))
  return { default: DeferredComponents }
})

export const DeferredRoots = () => (
  <Suspense>
    <LazyRoots />
  </Suspense>
)
