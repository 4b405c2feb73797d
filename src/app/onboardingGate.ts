import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { onSignOut } from '../accounts/session/authStore'
import {
  isOnboardingGraduate,
  markOnboardingCompleted,
  markOnboardingSkipped,
} from '../learn/onboarding/onboardingRecord'
import { downloadWithRetries } from '../shell/hooks/scheduling'
import { PRODUCTS } from '../shell/product/product'
import { onboardingPathFor } from './initialRedirect'

type PageLocation = Parameters<typeof onboardingPathFor>[0]

const { onboarding, tutorial, settings, privacy, terms, noGambling } = PRODUCTS.velmora304.routes

/** Pages that players read during the onboarding, and from which Back returns to it. */
const ONBOARDING_PAGES = [onboarding, settings, privacy, terms, noGambling]

/**
 * Returns whether the player leaves the onboarding on purpose. Players who have finished its guided hand do so with every
 * page that is not part of it. The tutorial teaches the same, so nobody is sent from there to the onboarding.
 */
function leavesOnboarding(from: string, to: string, onboardingPath: string | null): boolean {
  if (from === onboarding || isOnboardingGraduate()) return !ONBOARDING_PAGES.includes(to)
  return from === tutorial && onboardingPath !== null
}

type VisitState = PageLocation & {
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
  hasLeftOnboarding: isOnboardingGraduate() && !ONBOARDING_PAGES.includes(pathname),
  redirectPath: null,
})

export function nextVisitState(visit: VisitState, { pathname, search }: PageLocation): VisitState {
  const onboardingPath = onboardingPathFor({ pathname, search })
  const hasLeftOnboarding = visit.hasLeftOnboarding || leavesOnboarding(visit.pathname, pathname, onboardingPath)
  return { pathname, search, hasLeftOnboarding, redirectPath: hasLeftOnboarding ? null : onboardingPath }
}

/** Ends the onboarding of a player who left it, for example with Back. An earned starter bundle is not lost. */
async function endOnboarding(): Promise<void> {
  if (!isOnboardingGraduate()) {
    markOnboardingSkipped()
    return
  }
  const [{ claimStarterBundle }, { progressionActions }] = await downloadWithRetries(() =>
    Promise.all([import('../learn/onboarding/starterBundle'), import('../economy/progression/progressionActions')]),
  )
  // Another player may have signed in during the download.
  if (!isOnboardingGraduate()) return
  markOnboardingCompleted()
  await claimStarterBundle(progressionActions)
}

/**
 * Redirects new players to the onboarding before they open the lobby or a local match, from any page. Players who have
 * left the onboarding are never redirected again.
 */
export function useOnboardingGate(): string | null {
  const location = useLocation()
  const [visit, setVisit] = useState(() => initialVisitState(location))
  if (visit.pathname !== location.pathname || visit.search !== location.search)
    setVisit(nextVisitState(visit, location))
  // Players who have left the onboarding may open it again later, and earn the starter bundle then.
  const isOutside = visit.hasLeftOnboarding && !ONBOARDING_PAGES.includes(visit.pathname)
  useEffect(() => {
    if (isOutside) void endOnboarding()
  }, [isOutside])
  // The next player of this page may be new.
  useEffect(() => onSignOut(() => setVisit((visit) => ({ ...visit, hasLeftOnboarding: false }))), [])
  return visit.redirectPath
}
