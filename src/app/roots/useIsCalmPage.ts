import { useLocation } from 'react-router'
import type { Product } from '../../shell/product/product'

/** Returns whether a dialog can appear on the current page of a product without interrupting the player. */
export function useIsCalmPage({ routes }: Product): boolean {
  const { pathname, search } = useLocation()
  const { home, play, signIn, phoneSignIn, guestPlay, onboarding, tutorial, ...calm } = routes
  // With these parameters, the private table page leads on to a table by itself.
  const leadsToTable = ['join', 'invite'].some((name) => new URLSearchParams(search).has(name))
  return !leadsToTable && Object.values(calm).includes(pathname)
}
