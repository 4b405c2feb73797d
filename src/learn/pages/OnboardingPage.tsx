/*
 * Chooses what a new player sees from `tracker.stepId`, which `useOnboarding` supplies along with
 * the handlers that move the steps on. The welcome step and the last two steps have views of their
 * own, and every other step shows the guided hand inside the page shell. The table's code is
 * fetched in the background while the player is still reading the welcome step, so the hand can
 * open without a wait.
 */
import { useEffect } from 'react'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LazyPart } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { currentProduct } from '../../shell/product/product'
import { ClaimView } from '../onboarding/ClaimView'
import { GraduationView } from '../onboarding/GraduationView'
import { guidedHandProgress } from '../onboarding/guidedHandProgress'
import { useOnboarding } from '../onboarding/useOnboarding'
import { WelcomeView } from '../onboarding/WelcomeView'
import './OnboardingPage.css'

/**
 * Delay before the table is loaded in the background, so that the pictures and sounds of the welcome step are loaded
 * first.
 */
const WELCOME_RENDER_MS = 1000
/**
 * Created once at module level, so the background load in the effect and the `LazyPart` below work
 * on the same lazy component.
 */
const GUIDED_HAND = lazyComponent(() => import('../tutorial/Learn304Stage').then((m) => m.Learn304Stage))

/** Onboarding of a new player: welcome, a guided hand on the real table, starter gift, lobby. */
export function OnboardingPage() {
  const steps = useOnboarding()
  const { tracker, isClaiming, reducedMotion } = steps
  useEffect(() => {
    // A failed background load is swallowed here, as it would otherwise surface as an unhandled
    // promise rejection.
    const timer = setTimeout(() => GUIDED_HAND.load().catch(() => {}), WELCOME_RENDER_MS)
    // Leaving the page within the first second cancels the load.
    return () => clearTimeout(timer)
  }, [])
  switch (tracker.stepId) {
    case 'welcome':
      return <WelcomeView tracker={tracker} reducedMotion={reducedMotion} onSkip={steps.skip} onBegin={steps.advance} />
    case 'first_win':
    case 'complete': {
      // While a claim is running the gift does not count as granted, even if it is already marked
      // as received, so `ClaimView` stays in place until the claim has ended.
      const isAlreadyGranted = steps.isGiftReceived && !isClaiming
      // Only `complete` can show the claim. At `first_win` the graduation appears even without the
      // gift, and its button then advances instead of finishing.
      if (tracker.stepId === 'complete' && !isAlreadyGranted)
        return <ClaimView isClaiming={isClaiming} reducedMotion={reducedMotion} onClaim={steps.claim} />
      return (
        <GraduationView
          tracker={tracker}
          reducedMotion={reducedMotion}
          isGiftReceived={isAlreadyGranted}
          onNext={isAlreadyGranted ? steps.finish : steps.advance}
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
            <LazyPart
              code={GUIDED_HAND}
              props={{
                initialFrameIndex: guidedHandProgress.read(),
                onFrameChange: guidedHandProgress.write,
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
