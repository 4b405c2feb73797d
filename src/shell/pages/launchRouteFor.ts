/** How far the sign-in state has come; the accounts room names it the same way. */
export type LaunchAuthStatus = 'loading' | 'disabled' | 'timeout' | 'error' | 'authenticated' | 'anonymous'

/**
 * Where the launch screen leads: "wait", "error" or a path.
 * `onboardingRedirect` answers the way to the onboarding while it is not done.
 */
export function launchRouteFor(
  status: LaunchAuthStatus,
  onboardingRedirect: (path: string) => string | null | undefined,
): string {
  switch (status) {
    case 'loading':
      return 'wait'
    case 'error':
    case 'timeout':
      return 'error'
    case 'authenticated':
      return onboardingRedirect('/lobby') ?? '/lobby'
    default:
      return '/signin'
  }
}
