/** State of the sign-in, with the same names as in `accounts/`. */
export type LaunchAuthStatus = 'loading' | 'disabled' | 'timeout' | 'error' | 'authenticated' | 'anonymous'

export const LOBBY_PATH = '/lobby'

/**
 * Returns where the launch screen leads: "wait", "error" or a path. `onboardingRedirect` returns the onboarding's path
 * if the player has not finished the onboarding.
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
      return onboardingRedirect(LOBBY_PATH) ?? LOBBY_PATH
    default:
      return '/signin'
  }
}
