import { useState } from 'react'
import { Navigate, Route, Routes, useLocation } from 'react-router'
import { SENT_TO_ONBOARDING_KEY } from '../learn/onboarding/onboardingRecord'
import { PageRouter } from '../shell/history/PageRouter'
import { isKestaniContext } from '../shell/product/isKestaniContext'
import { PRODUCTS } from '../shell/product/product'
import { ErrorBoundary } from './ErrorBoundary'
import { pendingRedirect, takeInitialRedirect } from './initialRedirect'
import { kestaniRoutesEnabled } from './kestaniRoutes'
import { loadLandingPage } from './loadPages'
import { useOnboardingGate } from './onboardingGate'
import { BrokenPage, PageLoader } from './PageLoader'
import { pageAt } from './pageAt'
import { KESTANI_PAGES, type PageRoute } from './pages'
import { DeferredRoots, EarlyRoots } from './roots/RootComponents'

function pageOf(page: PageRoute) {
  const { path, load } = page
  if (!kestaniRoutesEnabled && KESTANI_PAGES.includes(page)) return <Navigate to="/" replace />
  return <PageLoader key={path} load={load} />
}

/** Renders the page for the current path, and the components that exist on every page. */
export function AppRouter() {
  const [initialRedirect] = useState(takeInitialRedirect)
  return (
    <PageRouter>
      <EarlyRoots />
      <ErrorBoundary fallback={<BrokenPage />}>
        <CurrentPage initialRedirect={initialRedirect} />
      </ErrorBoundary>
      <DeferredRoots />
    </PageRouter>
  )
}

function CurrentPage({ initialRedirect }: { initialRedirect: string | null }) {
  const { pathname } = useLocation()
  const onboardingPath = useOnboardingGate()
  if (onboardingPath) return <Navigate to={onboardingPath} replace state={SENT_TO_ONBOARDING_KEY} />

  const page = pageAt(pathname)
  // Only pages with parameters in their path, such as a room code, need the router's `Routes`.
  if (page && !page.path.includes(':')) return pageOf(page)
  return (
    <Routes>
      {page && <Route path={page.path} element={pageOf(page)} />}
      <Route path="/" element={<RedirectTo initialRedirect={initialRedirect} isHomePage />} />
      <Route path="*" element={<RedirectTo initialRedirect={initialRedirect} />} />
    </Routes>
  )
}

type RedirectToProps = { initialRedirect: string | null; isHomePage?: boolean }

function RedirectTo({ initialRedirect, isHomePage }: RedirectToProps) {
  // On Kestani 29's own domain, "/" is the landing page of Kestani 29.
  if (isKestaniContext() && kestaniRoutesEnabled) return <Navigate to={PRODUCTS.kestani29.routes.home} replace />
  const redirectPath = pendingRedirect(initialRedirect)
  if (redirectPath) return <Navigate to={redirectPath} replace />
  return isHomePage ? <PageLoader load={loadLandingPage} /> : <Navigate to="/" replace />
}
