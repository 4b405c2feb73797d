import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { authStore } from '../../accounts/session/authStore'
import { useAuth } from '../../accounts/session/useAuth'
import { isOnboardingActive } from '../../learn/onboarding/onboardingActive'
import {
  markOnboardingCompleted,
  markOnboardingSkipped,
  readOnboardingRecord,
  writeOnboardingRecord,
} from '../../learn/onboarding/onboardingRecord'
import { backendOrUndefined } from '../../shell/backend/backend'
import { syncOnboardingWithServer } from './onboardingSync'

/** Synchronises the onboarding state between device and account after each sign-in. */
function useOnboardingServerSync() {
  const userId = useAuth().user?.id ?? null
  const page = { path: useLocation().pathname, navigate: useNavigate() }
  const latest = useRef(page)
  latest.current = page

  useEffect(() => {
    if (!userId) return
    let isUnmounted = false
    syncOnboardingWithServer({
      getUserId: () => authStore.getSnapshot().user?.id ?? null,
      getClient: () => backendOrUndefined() ?? null,
      readLocal: readOnboardingRecord,
      writeLocalComplete: markOnboardingCompleted,
      writeLocalSkipped: markOnboardingSkipped,
      navigate: (path) => {
        if (!isUnmounted && !isOnboardingActive()) latest.current.navigate(path, { replace: true })
      },
      // A getter returns the path at the time of the response. The sign-in may have opened another page by then.
      get currentPath() {
        return latest.current.path
      },
    })
      .then(async ({ action, serverSnapshot }) => {
        // The account is new. Once its record is stored on this device, the player is led to the onboarding.
        if (action === 'noop') writeOnboardingRecord(readOnboardingRecord())
        // Retries a grant of the starter bundle that failed on an earlier visit.
        if (!serverSnapshot || serverSnapshot.rewardGranted) return
        const { grantStarterBundle } = await import('../../learn/onboarding/starterBundle')
        await grantStarterBundle(userId)
      })
      .catch(() => {})
    return () => {
      isUnmounted = true
    }
  }, [userId])
}

export function OnboardingServerSync() {
  useOnboardingServerSync()
  return null
}
