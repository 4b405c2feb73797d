import { useState } from 'react'
import { BrowserRouter, Navigate, Route, Routes } from 'react-router'
import { standingRedirect, takeInitialRedirect } from './initialRedirect'
import { kestaniRoutesEnabled } from './kestaniRoutes'
import { PageLoader } from './PageLoader'
import { KESTANI_PAGES, MAIN_PAGES, type PageRoute } from './pages'
import { PageNotBuilt } from './pages/PageNotBuilt'
import { WorkingPages } from './pages/WorkingPages'
import { RootsAfterPage, RootsBeforePage } from './roots/RootComponents'

/** Until the lobby and the landing page exist, both list the pages that work. */
const LISTED_FROM = ['/lobby']

function pageOf({ path, name, load }: PageRoute) {
  if (load) return <PageLoader key={path} load={load} />
  return LISTED_FROM.includes(path) ? <WorkingPages /> : <PageNotBuilt name={name} />
}

/** The whole application below start-up: one page for each path, and beside it what lives as long as the visit. */
export function AppRouter() {
  const [target] = useState(takeInitialRedirect)
  return (
    <BrowserRouter>
      <RootsBeforePage />
      <Routes>
        <Route path="/" element={<Elsewhere target={target} home />} />
        {MAIN_PAGES.map((page) => (
          <Route key={page.path} path={page.path} element={pageOf(page)} />
        ))}
        {KESTANI_PAGES.map((page) => (
          <Route
            key={page.path}
            path={page.path}
            element={kestaniRoutesEnabled ? pageOf(page) : <Navigate to="/" replace />}
          />
        ))}
        <Route path="*" element={<Elsewhere target={target} />} />
      </Routes>
      <RootsAfterPage />
    </BrowserRouter>
  )
}

function Elsewhere({ target, home = false }: { target: string | null; home?: boolean }) {
  const standing = standingRedirect(target)
  if (standing) return <Navigate to={standing} replace />
  return home ? <WorkingPages /> : <Navigate to="/" replace />
}
