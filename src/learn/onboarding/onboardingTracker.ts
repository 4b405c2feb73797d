export const ONBOARDING_STEPS = Object.freeze([
  'welcome',
  'deal_demo',
  'first_bid',
  'first_play',
  'first_win',
  'complete',
] as const)

export type OnboardingStepId = (typeof ONBOARDING_STEPS)[number]

export const isOnboardingStep = (value: unknown): value is OnboardingStepId =>
  ONBOARDING_STEPS.some((step) => step === value)

/** Duration that the onboarding promises to new players. It is not a time limit. */
export const ONBOARDING_TARGET_MS = 45_000

/** The current onboarding step and the time spent so far. */
export type OnboardingTracker = {
  readonly stepId: OnboardingStepId
  /** Start time of each step that the player has entered. */
  readonly stepEnteredAtMs: Readonly<Partial<Record<OnboardingStepId, number>>>
  /** Time spent in completed steps. */
  readonly totalElapsedMs: number
  readonly skipped: boolean
}

export const startOnboardingTracker = (nowMs: number): OnboardingTracker => ({
  stepId: 'welcome',
  stepEnteredAtMs: { welcome: nowMs },
  totalElapsedMs: 0,
  skipped: false,
})

/** Changes the current step, and adds the time spent in the previous one to the total. */
export const enterOnboardingStep = (
  tracker: OnboardingTracker,
  stepId: OnboardingStepId,
  nowMs: number,
): OnboardingTracker => ({
  ...tracker,
  stepId,
  stepEnteredAtMs: { ...tracker.stepEnteredAtMs, [stepId]: nowMs },
  totalElapsedMs: summarizeOnboarding(tracker, nowMs).totalElapsedMs,
})

export function advanceOnboardingStep(tracker: OnboardingTracker, nowMs: number): OnboardingTracker {
  const next = ONBOARDING_STEPS[ONBOARDING_STEPS.indexOf(tracker.stepId) + 1]
  return next ? enterOnboardingStep(tracker, next, nowMs) : tracker
}

export const skipOnboardingTracker = (tracker: OnboardingTracker, nowMs: number): OnboardingTracker => ({
  ...enterOnboardingStep(tracker, 'complete', nowMs),
  skipped: true,
})

/** Returns the time spent in a step. A step ends when the next one is entered. */
export function onboardingTimeInStep(
  { stepId: current, stepEnteredAtMs }: OnboardingTracker,
  stepId: OnboardingStepId,
  nowMs: number,
): number {
  const stepStartMs = stepEnteredAtMs[stepId]
  if (stepStartMs === undefined) return 0
  const laterSteps = stepId === current ? [] : ONBOARDING_STEPS.slice(ONBOARDING_STEPS.indexOf(stepId) + 1)
  const leftAtMs = laterSteps.map((step) => stepEnteredAtMs[step]).find((enteredAtMs) => enteredAtMs !== undefined)
  return Math.max(0, (leftAtMs ?? nowMs) - stepStartMs)
}

export function summarizeOnboarding(tracker: OnboardingTracker, nowMs: number) {
  const { stepId: step, totalElapsedMs, skipped } = tracker
  const durationMs = onboardingTimeInStep(tracker, step, nowMs)
  return { step, durationMs, totalElapsedMs: totalElapsedMs + durationMs, skipped }
}
