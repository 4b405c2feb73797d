import { useState } from 'react'
import { Navigate, Route, Routes, useLocation } from 'react-router'
import { LED_TO_FIRST_STEPS } from '../learn/onboarding/onboardingRecord'
import { PageRouter } from '../shell/history/PageRouter'
import { isKestaniContext } from '../shell/product/isKestaniContext'
import { PRODUCTS } from '../shell/product/product'
import { CrashGuard } from './CrashGuard'
import { useFirstStepsGate } from './firstStepsGate'
import { standingRedirect, takeInitialRedirect } from './initialRedirect'
import { kestaniRoutesEnabled } from './kestaniRoutes'
import { loadLandingPage } from './loadPages'
import { BrokenPage, PageLoader } from './PageLoader'
import { pageAt } from './pageAt'
import { KESTANI_PAGES, type PageRoute } from './pages'
import { RootsAfterPage, RootsBeforePage } from './roots/RootComponents'

function pageOf(page: PageRoute) {
  const { path, load } = page
  if (!kestaniRoutesEnabled && KESTANI_PAGES.includes(page)) return <Navigate to="/" replace />
  return <PageLoader key={path} load={load} />
}

/** Renders the page for the current path, and the components that exist on every page. */
export function AppRouter() {
  const [target] = useState(takeInitialRedirect)
  return (
    <PageRouter>
      <RootsBeforePage />
      <CrashGuard fallback={<BrokenPage />}>
        <CurrentPage target={target} />
      </CrashGuard>
      <RootsAfterPage />
    </PageRouter>
  )
}

function CurrentPage({ target }: { target: string | null }) {
  const { pathname } = useLocation()
  const firstSteps = useFirstStepsGate()
  if (firstSteps) return <Navigate to={firstSteps} replace state={LED_TO_FIRST_STEPS} />

  const page = pageAt(pathname)
  // Only pages with parameters in their path, such as a room code, need the router's `Routes`.
  if (page && !page.path.includes(':')) return pageOf(page)
  return (
    <Routes>
      {page && <Route path={page.path} element={pageOf(page)} />}
      <Route path="/" element={<Elsewhere target={target} home />} />
      <Route path="*" element={<Elsewhere target={target} />} />
    </Routes>
  )
}

function Elsewhere({ target, home = false }: { target: string | null; home?: boolean }) {
  // On Kestani 29's own host, "/" is the landing page of Kestani 29.
  if (isKestaniContext() && kestaniRoutesEnabled) return <Navigate to={PRODUCTS.kestani29.routes.home} replace />
  const standing = standingRedirect(target)
  if (standing) return <Navigate to={standing} replace />
  return home ? <PageLoader load={loadLandingPage} /> : <Navigate to="/" replace />
}
