import { isOnboardingDone, onboardingRedirect } from '../learn/onboarding/onboardingRecord'
import { isNativeShell } from '../shell/device/bridge'

const ONBOARDING = '/onboarding'

/** The way to the first steps for somebody new. A friend's table does not wait for them. */
export function firstStepsBefore({ pathname, search }: { pathname: string; search: string }): string | null {
  if (new URLSearchParams(search).has('room')) return null
  return onboardingRedirect(pathname)
}

/** Where the first address of a visit leads instead, if anywhere. */
export function initialRedirectTarget(): string | null {
  if (typeof window === 'undefined') return null
  const { pathname, search, hash } = window.location
  if (new URLSearchParams(search).get('dev') === '1' && pathname !== '/game') return `/game${search}${hash}`
  if (isNativeShell() && pathname === '/') return '/launch'
  return firstStepsBefore({ pathname, search })
}

/** Leads the first address on before any page of it is drawn, and answers where to. */
export function takeInitialRedirect(): string | null {
  const { origin, pathname, search, hash } = window.location
  // "/game/" is "/game" for the router; so it is for everything that compares paths.
  if (/.\/$/.test(pathname))
    window.history.replaceState(
      window.history.state,
      '',
      `${origin}${pathname.replace(/\/+$/, '') || '/'}${search}${hash}`,
    )
  const target = initialRedirectTarget()
  if (target !== null) window.history.replaceState(window.history.state, '', target)
  return target
}

/** The first address's target holds for the rest of the visit, but nobody is sent to first steps that are done. */
export function standingRedirect(target: string | null): string | null {
  return target === ONBOARDING && isOnboardingDone() ? null : target
}
