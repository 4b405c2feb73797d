import { useLocation, useNavigate } from 'react-router'
import { useKestaniPageTitle } from '../../game29/frame/useKestaniPageTitle'
import { SkipButton } from '../../learn/onboarding/CinematicStage'
import { markOnboardingCompleted, markOnboardingSkipped } from '../../learn/onboarding/onboardingRecord'
import { PRODUCTS } from '../../shell/product/product'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { KestaniGraduationMedal, KestaniStage } from '../onboarding/KestaniStage'
import { KESTANI_ONBOARDING_STEPS } from '../onboarding/kestaniOnboardingSteps'
import { StepCard } from '../onboarding/StepCard'

const { routes, testIdPrefix } = PRODUCTS.kestani29

/**
 * Onboarding of Kestani 29: a welcome, three illustrated steps and a medal. A player who has completed the onboarding
 * of 304 skips this one, and vice versa.
 */
export function KestaniOnboardingPage() {
  useKestaniPageTitle('Welcome')
  const navigate = useNavigate()
  // The history entry contains the step, so that players who read the cookie policy return to it.
  const { pathname, state } = useLocation()
  const step = KESTANI_ONBOARDING_STEPS.find((step) => step === state?.step) ?? 'welcome'
  const next = () => {
    const nextStep = KESTANI_ONBOARDING_STEPS[KESTANI_ONBOARDING_STEPS.indexOf(step) + 1]
    if (nextStep) navigate(pathname, { replace: true, state: { step: nextStep } })
  }
  const leave = (saveStatus: () => void) => () => {
    saveStatus()
    navigate(routes.lobby, { replace: true })
  }
  const skip = leave(markOnboardingSkipped)

  if (step !== 'welcome' && step !== 'complete') return <StepCard step={step} onNext={next} onSkip={skip} />
  return (
    <TestIdPrefixContext value={testIdPrefix}>
      {step === 'welcome' ? (
        <KestaniStage step="welcome" eyebrow="Kestani 29 · Orvelle Games" next={{ text: 'Begin', onPress: next }}>
          <SkipButton onPress={skip} />
          <footer className="cinema-elapsed">3 steps · ≤ 30s to your first match</footer>
        </KestaniStage>
      ) : (
        <KestaniStage
          step="complete"
          eyebrow="Tutorial Complete"
          medal={<KestaniGraduationMedal />}
          next={{ text: 'Enter Lobby', onPress: leave(markOnboardingCompleted) }}
        />
      )}
    </TestIdPrefixContext>
  )
}
