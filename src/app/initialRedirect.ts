import { guidedHandProgress } from '../learn/onboarding/guidedHandProgress'
import { isOnboardingDone, onboardingRedirect } from '../learn/onboarding/onboardingRecord'
import { isNativeShell } from '../shell/device/bridge'

const ONBOARDING = '/onboarding'

/**
 * Returns the URL of the onboarding for new players, and `null` for all others. Also returns `null` for an invite to a
 * friend's room, which opens immediately. Players who have begun the guided hand in this tab continue it.
 */
export function onboardingPathFor({ pathname, search }: { pathname: string; search: string }): string | null {
  if (new URLSearchParams(search).has('room')) return null
  const path = onboardingRedirect(pathname)
  return path && guidedHandProgress.read() > 0 ? `${path}?step=deal_demo` : path
}

/** Returns the redirect for the first URL of a visit, or `null`. */
export function initialRedirectTarget(): string | null {
  if (typeof window === 'undefined') return null
  const { pathname, search, hash } = window.location
  if (new URLSearchParams(search).get('dev') === '1' && pathname !== '/game') return `/game${search}${hash}`
  if (isNativeShell() && pathname === '/') return '/launch'
  return onboardingPathFor({ pathname, search })
}

/** Redirects the first URL before any page renders, and returns the new path. */
export function takeInitialRedirect(): string | null {
  const { origin, pathname, search, hash } = window.location
  // Removes a trailing slash. The router ignores it, but other code compares paths exactly.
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

/**
 * Returns the initial redirect, or `null` if it leads to the onboarding and the player has completed the onboarding in
 * the meantime.
 */
export function pendingRedirect(target: string | null): string | null {
  return target?.startsWith(ONBOARDING) && isOnboardingDone() ? null : target
}
