import { type ComponentType, lazy, Suspense } from 'react'
import { BootSplash } from '../../shell/overlays/BootSplash'
import { OrientationGate } from '../../shell/overlays/OrientationGate'
import { firstPageDrawn } from '../firstScreen/firstScreen'
import { BodyRouteClassSync } from './BodyRouteClassSync'
import { FirstSigninTracker } from './FirstSigninTracker'
import { guarded } from './guarded'
import { InviteDeepLinkListener } from './InviteDeepLinkListener'
import { ProductSync } from './ProductSync'

/** Components that exist during the whole visit, beside the current page. */
const BEFORE_PAGE = [
  BootSplash,
  OrientationGate,
  BodyRouteClassSync,
  ProductSync,
  FirstSigninTracker,
  InviteDeepLinkListener,
]

export const RootsBeforePage = () => guarded(BEFORE_PAGE)

const TRY_AGAIN_MS = 5000

/**
 * Loads the components that are rendered after the page. Retries until the connection is back; the page works without
 * them.
 */
const fetchRoots = (): Promise<ComponentType> =>
  import('./RootsAfterPage')
    .then((module) => module.RootsAfterPage)
    .catch(async () => {
      await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_MS))
      return fetchRoots()
    })

const LateRoots = lazy(async () => {
  await firstPageDrawn
  return { default: await fetchRoots() }
})

export const RootsAfterPage = () => (
  <Suspense>
    <LateRoots />
  </Suspense>
)
