import { expect, it } from 'vitest'
import {
  advanceOnboardingStep,
  enterOnboardingStep,
  onboardingTimeInStep,
  skipOnboardingTracker,
  startOnboardingTracker,
  summarizeOnboarding,
} from './onboardingTracker'

it('adds up the time of each step, even if steps are skipped', () => {
  const begun = advanceOnboardingStep(startOnboardingTracker(1000), 4000)
  expect(begun).toMatchObject({ stepId: 'deal_demo', totalElapsedMs: 3000 })
  const won = enterOnboardingStep(begun, 'first_win', 9000)
  expect(onboardingTimeInStep(won, 'deal_demo', 20_000)).toBe(5000)
  expect(onboardingTimeInStep(won, 'first_bid', 20_000)).toBe(0)
  expect(summarizeOnboarding(won, 10_500)).toEqual({
    step: 'first_win',
    durationMs: 1500,
    totalElapsedMs: 9500,
    skipped: false,
  })
  const skipped = skipOnboardingTracker(begun, 5000)
  expect(skipped).toMatchObject({ stepId: 'complete', totalElapsedMs: 4000, skipped: true })
  expect(advanceOnboardingStep(skipped, 6000)).toBe(skipped)
})
