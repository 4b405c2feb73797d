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
  const secondStep = advanceOnboardingStep(startOnboardingTracker(1000), 4000)
  expect(secondStep).toMatchObject({ stepId: 'deal_demo', totalElapsedMs: 3000 })
  const afterFirstWin = enterOnboardingStep(secondStep, 'first_win', 9000)
  expect(onboardingTimeInStep(afterFirstWin, 'deal_demo', 20_000)).toBe(5000)
  expect(onboardingTimeInStep(afterFirstWin, 'first_bid', 20_000)).toBe(0)
  expect(summarizeOnboarding(afterFirstWin, 10_500)).toEqual({
    step: 'first_win',
    durationMs: 1500,
    totalElapsedMs: 9500,
    skipped: false,
  })
  const skippedTracker = skipOnboardingTracker(secondStep, 5000)
  expect(skippedTracker).toMatchObject({ stepId: 'complete', totalElapsedMs: 4000, skipped: true })
  expect(advanceOnboardingStep(skippedTracker, 6000)).toBe(skippedTracker)
})
