import { useState } from 'react'
import { useLocation } from 'react-router'
import { onboardingPathFor } from './initialRedirect'

type PageLocation = Parameters<typeof onboardingPathFor>[0]

/**
 * Onboarding pages. A player who leaves one of them for the lobby or a match is not redirected to the onboarding again.
 */
const ONBOARDING_EXIT_PATHS = ['/onboarding', '/learn-304/tutorial']

type VisitState = PageLocation & {
  /** True if the player has left the onboarding early. The redirect then stays off until the next visit. */
  hasLeftOnboarding: boolean
  redirectPath: string | null
}

/**
 * Returns the state for the first URL of a visit. It contains no redirect, because `takeInitialRedirect` has already
 * handled this URL.
 */
export const initialVisitState = ({ pathname, search }: PageLocation): VisitState => ({
  pathname,
  search,
  hasLeftOnboarding: false,
  redirectPath: null,
})

export function nextVisitState(visit: VisitState, { pathname, search }: PageLocation): VisitState {
  const onboardingPath = onboardingPathFor({ pathname, search })
  const hasLeftOnboarding =
    visit.hasLeftOnboarding || (onboardingPath !== null && ONBOARDING_EXIT_PATHS.includes(visit.pathname))
  return { pathname, search, hasLeftOnboarding, redirectPath: hasLeftOnboarding ? null : onboardingPath }
}

/** Redirects new players to the onboarding before they open the lobby or a local match, from any page. */
export function useOnboardingGate(): string | null {
  const location = useLocation()
  const [visit, setVisit] = useState(() => initialVisitState(location))
  if (visit.pathname !== location.pathname || visit.search !== location.search)
    setVisit(nextVisitState(visit, location))
  return visit.redirectPath
}
