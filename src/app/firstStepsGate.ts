import { useState } from 'react'
import { useLocation } from 'react-router'
import { firstStepsBefore } from './initialRedirect'

type Address = Parameters<typeof firstStepsBefore>[0]

/**
 * Onboarding pages. A player who leaves one of them for the lobby or a match is not redirected to the onboarding again.
 */
const LEFT_HALF_WAY = ['/onboarding', '/learn-304/tutorial']

type Visit = Address & {
  /** True if the player has left the onboarding early. The redirect then stays off until the next visit. */
  isLetGo: boolean
  firstSteps: string | null
}

/**
 * Returns the state for the first URL of a visit. It contains no redirect, because `takeInitialRedirect` has already
 * handled this URL.
 */
export const beginVisit = ({ pathname, search }: Address): Visit => ({
  pathname,
  search,
  isLetGo: false,
  firstSteps: null,
})

export function continueVisit(visit: Visit, { pathname, search }: Address): Visit {
  const firstSteps = firstStepsBefore({ pathname, search })
  const isLetGo = visit.isLetGo || (firstSteps !== null && LEFT_HALF_WAY.includes(visit.pathname))
  return { pathname, search, isLetGo, firstSteps: isLetGo ? null : firstSteps }
}

/** Redirects new players to the onboarding before they open the lobby or a local match, from any page. */
export function useFirstStepsGate(): string | null {
  const address = useLocation()
  const [visit, setVisit] = useState(() => beginVisit(address))
  if (visit.pathname !== address.pathname || visit.search !== address.search) setVisit(continueVisit(visit, address))
  return visit.firstSteps
}
