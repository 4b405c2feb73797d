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

/** How long the first steps are meant to take; nothing holds the player to it. */
export const ONBOARDING_TARGET_MS = 45_000

/** Where the player is in the first steps, and how long it took to come here. */
export type OnboardingTracker = {
  readonly stepId: OnboardingStepId
  /** Holds only steps that were entered. */
  readonly stepEnteredAtMs: Readonly<Partial<Record<OnboardingStepId, number>>>
  /** Spent in the steps already left. */
  readonly totalElapsedMs: number
  readonly skipped: boolean
}

export const startOnboardingTracker = (nowMs: number): OnboardingTracker => ({
  stepId: 'welcome',
  stepEnteredAtMs: { welcome: nowMs },
  totalElapsedMs: 0,
  skipped: false,
})

/** Goes to any step, and counts the time in the one that is left. */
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

/** Time spent in a step: until the next one that was entered, else until now. */
export function onboardingTimeInStep(
  { stepId: current, stepEnteredAtMs }: OnboardingTracker,
  stepId: OnboardingStepId,
  nowMs: number,
): number {
  const enteredAt = stepEnteredAtMs[stepId]
  if (enteredAt === undefined) return 0
  const later = stepId === current ? [] : ONBOARDING_STEPS.slice(ONBOARDING_STEPS.indexOf(stepId) + 1)
  const left = later.map((step) => stepEnteredAtMs[step]).find((at) => at !== undefined)
  return Math.max(0, (left ?? nowMs) - enteredAt)
}

export function summarizeOnboarding(tracker: OnboardingTracker, nowMs: number) {
  const { stepId: step, totalElapsedMs, skipped } = tracker
  const durationMs = onboardingTimeInStep(tracker, step, nowMs)
  return { step, durationMs, totalElapsedMs: totalElapsedMs + durationMs, skipped }
}
