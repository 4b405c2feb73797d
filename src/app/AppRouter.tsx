import { useState } from 'react'
import { Navigate, Route, Routes, useLocation } from 'react-router'
import { SENT_TO_ONBOARDING_KEY } from '../learn/onboarding/onboardingRecord'
import { PageRouter } from '../shell/history/PageRouter'
import { CookieConsent } from '../shell/overlays/CookieConsent'
import { isKestaniContext } from '../shell/product/isKestaniContext'
import { PRODUCTS } from '../shell/product/product'
import { ErrorBoundary } from './ErrorBoundary'
import { pendingRedirect, takeInitialRedirect } from './initialRedirect'
import { kestaniRoutesEnabled } from './kestaniRoutes'
import { useOnboardingGate } from './onboardingGate'
import { BrokenPage, PageLoader } from './PageLoader'
import { pagePathAt } from './pagePathAt'
import { KESTANI_PAGES, LANDING_PAGE, ONLINE_TABLE, pageOf } from './pages'
import { DeferredRoots, EarlyRoots } from './roots/RootComponents'

/** Renders the page for the current path, and the components that exist on every page. */
export function AppRouter() {
  const [initialRedirect] = useState(takeInitialRedirect)
  return (
    <PageRouter>
      <EarlyRoots />
      <ErrorBoundary fallback={<BrokenPage />}>
        <CurrentPage initialRedirect={initialRedirect} />
      </ErrorBoundary>
      {/* Rendered together with the page, which would otherwise move when the cookie banner appears. */}
      <ErrorBoundary>
        <CookieConsent />
      </ErrorBoundary>
      <DeferredRoots />
    </PageRouter>
  )
}

function CurrentPage({ initialRedirect }: { initialRedirect: string | null }) {
  const { pathname, search } = useLocation()
  const onboardingPath = useOnboardingGate()
  if (onboardingPath) return <Navigate to={onboardingPath} replace state={SENT_TO_ONBOARDING_KEY} />

  const path = pagePathAt(pathname)
  const page = path && pageOf(path, search)
  if (!page) return <RedirectTo initialRedirect={initialRedirect} isHomePage={pathname === '/'} />
  if (!kestaniRoutesEnabled && path in KESTANI_PAGES) return <Navigate to="/" replace />
  // The key gives an online table a page of its own, although it has the same path as a match on the device.
  const element = <PageLoader key={page === ONLINE_TABLE ? 'online' : path} page={page} />
  // Only pages with parameters in their path, such as a room code, need the router's `Routes`.
  if (!path.includes(':')) return element
  return (
    <Routes>
      <Route path={path} element={element} />
    </Routes>
  )
}

type RedirectToProps = { initialRedirect: string | null; isHomePage: boolean }

function RedirectTo({ initialRedirect, isHomePage }: RedirectToProps) {
  // On Kestani 29's own domain, "/" is the landing page of Kestani 29.
  if (isKestaniContext() && kestaniRoutesEnabled) return <Navigate to={PRODUCTS.kestani29.routes.home} replace />
  const redirectPath = pendingRedirect(initialRedirect)
  if (redirectPath) return <Navigate to={redirectPath} replace />
  return isHomePage ? <PageLoader page={LANDING_PAGE} /> : <Navigate to="/" replace />
}
