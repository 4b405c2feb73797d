import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { isOnboardingDone, markOnboardingCompleted, markOnboardingSkipped } from '../learn/onboarding/onboardingRecord'
import { PRODUCTS } from '../shell/product/product'
import { onboardingPathFor } from './initialRedirect'

type PageLocation = Parameters<typeof onboardingPathFor>[0]

const { onboarding, tutorial, settings, privacy, terms, noGambling } = PRODUCTS.velmora304.routes

/** Pages that players read during the onboarding, and from which Back returns to it. */
const ONBOARDING_PAGES = [onboarding, settings, privacy, terms, noGambling]

/**
 * Returns whether the player leaves the onboarding on purpose. The tutorial teaches the same, so nobody is sent from
 * there to the onboarding.
 */
function leavesOnboarding(from: string, to: string, onboardingPath: string | null): boolean {
  return from === onboarding ? !ONBOARDING_PAGES.includes(to) : from === tutorial && onboardingPath !== null
}

/** The steps after the guided hand. Players who have reached them have earned the starter bundle. */
const GRADUATE_STEPS: readonly (string | null)[] = ['first_win', 'complete']

type VisitState = PageLocation & {
  /** True if the player had finished the guided hand before leaving the onboarding. */
  isGraduate: boolean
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
  isGraduate: false,
  hasLeftOnboarding: false,
  redirectPath: null,
})

export function nextVisitState(visit: VisitState, { pathname, search }: PageLocation): VisitState {
  const onboardingPath = onboardingPathFor({ pathname, search })
  const isLeaving = leavesOnboarding(visit.pathname, pathname, onboardingPath)
  const hasLeftOnboarding = visit.hasLeftOnboarding || isLeaving
  const isGraduate =
    visit.isGraduate || (isLeaving && GRADUATE_STEPS.includes(new URLSearchParams(visit.search).get('step')))
  return { pathname, search, isGraduate, hasLeftOnboarding, redirectPath: hasLeftOnboarding ? null : onboardingPath }
}

/** Ends the onboarding of a player who left it, for example with Back. An earned starter bundle is not lost. */
async function endOnboarding(isGraduate: boolean): Promise<void> {
  if (isOnboardingDone()) return
  if (!isGraduate) {
    markOnboardingSkipped()
    return
  }
  markOnboardingCompleted()
  const [{ claimStarterBundle }, { progressionActions }] = await Promise.all([
    import('../learn/onboarding/starterBundle'),
    import('../economy/progression/progressionActions'),
  ])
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
  useEffect(() => {
    if (visit.hasLeftOnboarding) void endOnboarding(visit.isGraduate)
  }, [visit.hasLeftOnboarding, visit.isGraduate])
  return visit.redirectPath
}
