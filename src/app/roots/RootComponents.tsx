import { type ComponentType, lazy, Suspense } from 'react'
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
]

export const EarlyRoots = () => withErrorBoundaries(EARLY_COMPONENTS)

const RETRY_MS = 5000

/**
 * Loads the components that are rendered after the page. Retries until the connection is back; the page works without
 * them.
 */
const fetchDeferredComponents = (): Promise<ComponentType> =>
  import('./DeferredComponents')
    .then((module) => module.DeferredComponents)
    .catch(async () => {
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS))
      return fetchDeferredComponents()
    })

const LazyRoots = lazy(async () => {
  await firstPageRendered
  return { default: await fetchDeferredComponents() }
})

export const DeferredRoots = () => (
  <Suspense>
    <LazyRoots />
  </Suspense>
)
