import { useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { progressionActions } from '../../economy/progression/progressionActions'
import { latestPatchNote, markPatchNotesSeen } from '../../lobby/patchNotes/patchNotes'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { currentProduct } from '../../shell/product/product'
import { guidedHandProgress } from './guidedHandProgress'
import { useOnboardingActive } from './onboardingActive'
import {
  isOnboardingDone,
  markOnboardingCompleted,
  markOnboardingGraduate,
  markOnboardingSkipped,
  SENT_TO_ONBOARDING_KEY,
} from './onboardingRecord'
import { signedInBackend, syncOnboardingComplete, syncOnboardingReset, syncOnboardingStep } from './onboardingReports'
import { getOnboardingStatus } from './onboardingServer'
import {
  advanceOnboardingStep,
  enterOnboardingStep,
  isOnboardingStep,
  type OnboardingStepId,
  type OnboardingTracker,
  skipOnboardingTracker,
  startOnboardingTracker,
} from './onboardingTracker'
import { claimStarterBundle, isStarterBundleGrantedLocally } from './starterBundle'

/** Duration of the animation in which the gift flies to the wallet. */
const CELEBRATION_MS = 900

function firstStepOf(params: URLSearchParams) {
  const step = params.get('step')
  return { isReplay: params.get('replay') === '1', step: isOnboardingStep(step) ? step : null }
}

function createTracker(step: OnboardingStepId | null): OnboardingTracker {
  const now = Date.now()
  const tracker = startOnboardingTracker(now)
  return step ? enterOnboardingStep(tracker, step, now) : tracker
}

/** Stores the current step in the URL, so that a reload or a visit to the settings returns to it. */
function useStepInUrl(stepId: OnboardingStepId) {
  const [params, setParams] = useSearchParams()
  const { state } = useLocation()
  const isInUrl = stepId === 'welcome' || params.get('step') === stepId
  const updateParams = useRef(setParams)
  updateParams.current = setParams
  useEffect(() => {
    if (!isInUrl)
      updateParams.current(
        (search) => {
          search.set('step', stepId)
          return search
        },
        { replace: true, state },
      )
  }, [isInUrl, stepId, state])
}

/** Marks the latest patch notes as seen, because a new player does not need to know what has changed. */
function useMarkNewsSeen(isNewcomer: boolean) {
  useEffect(() => {
    if (isNewcomer) return () => markPatchNotesSeen(latestPatchNote()?.version ?? '')
  }, [isNewcomer])
}

/** Controls the onboarding, from the welcome to the lobby. */
export function useOnboarding() {
  const [params] = useSearchParams()
  const [{ isReplay, step }] = useState(() => firstStepOf(params))
  const [tracker, setTracker] = useState(() => createTracker(step))
  const [isClaiming, setClaiming] = useState(false)
  const [isGiftReceived, setGiftReceived] = useState(isStarterBundleGrantedLocally)
  const reducedMotion = usePrefersReducedMotion()
  const userId = useAuth().user?.id ?? null
  const navigate = useNavigate()
  useStepInUrl(tracker.stepId)
  useMarkNewsSeen(!isReplay)
  useOnboardingActive(isReplay || tracker.stepId !== 'welcome')
  const isGraduate = tracker.stepId === 'first_win' || tracker.stepId === 'complete'
  useEffect(() => {
    if (isGraduate) markOnboardingGraduate()
  }, [isGraduate])

  // A replay resets the backend's state only if the onboarding was never finished.
  useEffect(() => {
    if (isReplay && !isOnboardingDone()) syncOnboardingReset()
  }, [isReplay])

  useOncePerPlayer(userId, async (_, isCurrent) => {
    const client = signedInBackend()
    const snapshot = client && (await getOnboardingStatus({ client })).snapshot
    if (!snapshot || !isCurrent()) return
    setGiftReceived(snapshot.rewardGranted)
    const { currentStepId, hasSeen } = snapshot
    if (isReplay || step || hasSeen || !isOnboardingStep(currentStepId)) return
    // If the player has already left the first step, the backend's response came too late and is ignored.
    setTracker((tracker) =>
      tracker.stepId === 'welcome' ? enterOnboardingStep(tracker, currentStepId, Date.now()) : tracker,
    )
  })

  const lastReported = useRef<OnboardingStepId>('welcome')
  const report = ({ stepId, stepEnteredAtMs }: OnboardingTracker) => {
    if (stepId === lastReported.current) return
    const lastEnteredAt = stepEnteredAtMs[lastReported.current]
    syncOnboardingStep(stepId, lastEnteredAt === undefined ? 0 : Date.now() - lastEnteredAt)
    lastReported.current = stepId
  }
  useEffect(() => report(tracker))

  const lobbyTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(lobbyTimer.current), [])
  /** Replaces the onboarding in the browser history, so that the Back button does not return to it. */
  const enterLobby = () => navigate(currentProduct().routes.lobby, { replace: true })

  // On a new device, the player may be redirected to this page before the backend reports that the onboarding was
  // finished earlier. The page then opens the lobby.
  const { state } = useLocation()
  const enterLobbyRef = useRef(enterLobby)
  useEffect(() => {
    if (state === SENT_TO_ONBOARDING_KEY && isOnboardingDone()) enterLobbyRef.current()
  }, [state])

  const complete = () => {
    markOnboardingCompleted()
    syncOnboardingComplete(false)
  }

  return {
    tracker,
    isClaiming,
    /** Whether the player has already received the starter bundle, which is granted only once. */
    isGiftReceived,
    reducedMotion,
    advance() {
      // If the next step is the guided hand, it starts from its beginning.
      guidedHandProgress.clear()
      setTracker((tracker) => advanceOnboardingStep(tracker, Date.now()))
    },
    graduate: () => setTracker((tracker) => enterOnboardingStep(tracker, 'first_win', Date.now())),
    skip() {
      report(skipOnboardingTracker(tracker, Date.now()))
      markOnboardingSkipped()
      syncOnboardingComplete(true)
      enterLobby()
    },
    claim() {
      if (isClaiming) return
      setClaiming(true)
      vibrateOnTap(30)
      getSfxEngine().play('card_fly_to_winner')
      void claimStarterBundle(progressionActions)
      complete()
      if (reducedMotion) enterLobby()
      else lobbyTimer.current = setTimeout(enterLobby, CELEBRATION_MS)
    },
    finish() {
      complete()
      enterLobby()
    },
  }
}
