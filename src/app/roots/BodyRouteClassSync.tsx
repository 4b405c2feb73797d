import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { PRODUCTS } from '../../shell/product/product'

const CLASSES: Record<string, (path: string) => boolean> = {
  'is-gameplay': (path) =>
    path === '/game' || path.startsWith('/game/') || path === '/preview/playtable' || path === '/preview/premium-table',
  'is-auth': (path) => path === '/signin' || path === '/signin/phone',
}

const LANDING_PATHS = Object.values(PRODUCTS).map(({ routes }) => routes.home)

/** Sets a class on the body that gives the table and the sign-in pages their own backgrounds. */
export function BodyRouteClassSync() {
  const { pathname } = useLocation()
  useEffect(() => {
    for (const [name, isActive] of Object.entries(CLASSES)) document.body.classList.toggle(name, isActive(pathname))
    // An inline script in the HTML page makes landing pages scrollable. All other pages must not scroll.
    if (!LANDING_PATHS.includes(pathname))
      for (const element of [document.documentElement, document.body]) element.classList.remove('is-landing')
  }, [pathname])
  useEffect(() => () => document.body.classList.remove(...Object.keys(CLASSES)), [])
  return null
}
