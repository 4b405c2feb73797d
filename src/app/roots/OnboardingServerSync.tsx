import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import {
  markOnboardingCompleted,
  markOnboardingSkipped,
  readOnboardingRecord,
} from '../../learn/onboarding/onboardingRecord'
import { isTutorialOn } from '../../learn/onboarding/tutorialOn'
import { backendOrNothing } from '../../shell/backend/backend'
import { syncOnboardingWithServer } from './onboardingSync'

/** Once for each player who signs in: device and account come to one mind about the first steps. */
function useOnboardingServerSync() {
  const userId = useAuth().user?.id ?? null
  const here = { path: useLocation().pathname, navigate: useNavigate() }
  const latest = useRef(here)
  latest.current = here

  useEffect(() => {
    if (!userId) return
    let over = false
    syncOnboardingWithServer({
      getUserId: () => userId,
      getClient: () => backendOrNothing() ?? null,
      readLocal: readOnboardingRecord,
      writeLocalComplete: markOnboardingCompleted,
      writeLocalSkipped: markOnboardingSkipped,
      navigate: (path) => {
        if (!over && !isTutorialOn()) latest.current.navigate(path, { replace: true })
      },
      // Asked when the answer has come: signing in has led on meanwhile.
      get currentPath() {
        return latest.current.path
      },
    })
      .then(async ({ serverSnapshot }) => {
        // Whatever failed on an earlier visit is made up for here.
        if (!serverSnapshot || serverSnapshot.rewardGranted) return
        const { bringStarterBundle } = await import('../../learn/onboarding/starterBundle')
        await bringStarterBundle(userId)
      })
      .catch(() => {})
    return () => {
      over = true
    }
  }, [userId])
}

export function OnboardingServerSync() {
  useOnboardingServerSync()
  return null
}
