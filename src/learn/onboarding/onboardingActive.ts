import { useEffect } from 'react'

let isActive = false

/** Whether the onboarding is in progress. Invites and similar events must not open another page meanwhile. */
export const isOnboardingActive = () => isActive

export function useOnboardingActive(isOnboarding: boolean) {
  useEffect(() => {
    isActive = isOnboarding
    return () => {
      isActive = false
    }
  }, [isOnboarding])
}
