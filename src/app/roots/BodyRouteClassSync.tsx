import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { PRODUCTS } from '../../shell/product/product'

const CLASSES: Record<string, (path: string) => boolean> = {
  'is-gameplay': (path) =>
    path === '/game' || path.startsWith('/game/') || path === '/preview/playtable' || path === '/preview/premium-table',
  'is-auth': (path) => path === '/signin' || path === '/signin/phone',
}

const LANDING_PATHS = Object.values(PRODUCTS).map(({ routes }) => routes.home)

/** The table and the sign-in pages have grounds of their own, which the body's class brings. */
export function BodyRouteClassSync() {
  const { pathname } = useLocation()
  useEffect(() => {
    for (const [name, holds] of Object.entries(CLASSES)) document.body.classList.toggle(name, holds(pathname))
    // The page's first script makes the landing pages scroll; no other page does.
    if (!LANDING_PATHS.includes(pathname))
      for (const element of [document.documentElement, document.body]) element.classList.remove('is-landing')
  }, [pathname])
  useEffect(() => () => document.body.classList.remove(...Object.keys(CLASSES)), [])
  return null
}
