import { useEffect } from 'react'
import { useLocation } from 'react-router'

const CLASSES: Record<string, (path: string) => boolean> = {
  'is-gameplay': (path) =>
    path === '/game' || path.startsWith('/game/') || path === '/preview/playtable' || path === '/preview/premium-table',
  'is-auth': (path) => path === '/signin' || path === '/signin/phone',
}

/** The table and the sign-in pages have grounds of their own, which the body's class brings. */
export function BodyRouteClassSync() {
  const { pathname } = useLocation()
  useEffect(() => {
    for (const [name, holds] of Object.entries(CLASSES)) document.body.classList.toggle(name, holds(pathname))
    // The page's first script makes the landing page scroll; no other page does.
    if (pathname !== '/')
      for (const element of [document.documentElement, document.body]) element.classList.remove('is-landing')
  }, [pathname])
  useEffect(() => () => document.body.classList.remove(...Object.keys(CLASSES)), [])
  return null
}
