import { useEffect } from 'react'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LatePart, lateCode } from '../../shell/controls/LatePart'
import { currentProduct } from '../../shell/product/product'
import { ClaimView } from '../onboarding/ClaimView'
import { firstLesson } from '../onboarding/firstLesson'
import { GraduationView } from '../onboarding/GraduationView'
import { useFirstSteps } from '../onboarding/useFirstSteps'
import { WelcomeView } from '../onboarding/WelcomeView'
import './OnboardingPage.css'

/**
 * Delay before the table is loaded in the background, so that the pictures and sounds of the welcome step are loaded
 * first.
 */
const WELCOME_DRAWN_MS = 1000
const HAND = lateCode(() => import('../tutorial/Learn304Stage').then((m) => m.Learn304Stage))

/** Onboarding of a new player: welcome, a guided hand on the real table, starter gift, lobby. */
export function OnboardingPage() {
  const steps = useFirstSteps()
  const { tracker, isClaiming, reducedMotion } = steps
  useEffect(() => {
    const timer = setTimeout(HAND.prepare, WELCOME_DRAWN_MS)
    return () => clearTimeout(timer)
  }, [])
  switch (tracker.stepId) {
    case 'welcome':
      return <WelcomeView tracker={tracker} reducedMotion={reducedMotion} onSkip={steps.skip} onBegin={steps.advance} />
    case 'first_win':
    case 'complete': {
      const isReceived = steps.isGiftReceived && !isClaiming
      if (tracker.stepId === 'complete' && !isReceived)
        return <ClaimView isClaiming={isClaiming} reducedMotion={reducedMotion} onClaim={steps.claim} />
      return (
        <GraduationView
          tracker={tracker}
          reducedMotion={reducedMotion}
          isGiftReceived={isReceived}
          onNext={isReceived ? steps.finish : steps.advance}
        />
      )
    }
    default:
      return (
        <PremiumPageShell
          title="Learn 304"
          subtitle="Tap the highlighted card on every turn"
          backTo={currentProduct().routes.lobby}
          backLabel="Skip"
          testId="onboarding-page"
          noScroll
        >
          <section className="first-steps-hand" data-testid="onboarding-interactive-stage" data-step={tracker.stepId}>
            <LatePart
              code={HAND}
              props={{
                initialFrameIndex: firstLesson.read(),
                onFrameChange: firstLesson.write,
                onSkip: steps.skip,
                onBackToLobby: steps.skip,
                onFinish: steps.graduate,
              }}
            />
          </section>
        </PremiumPageShell>
      )
  }
}
