import { type KestaniTutorialProgress, readKestaniTutorialProgress } from './kestaniTutorialProgress'
import { KESTANI_TUTORIAL_STEP_COUNT, KESTANI_TUTORIAL_STEPS } from './tutorialSteps'

function clampKestaniTutorialStep(step: number): number {
  if (!Number.isFinite(step)) return 0
  return Math.min(KESTANI_TUTORIAL_STEP_COUNT - 1, Math.max(0, Math.floor(step)))
}

const findKestaniTutorialStep = (id: string | null): number =>
  KESTANI_TUTORIAL_STEPS.findIndex((step) => step.id === id)

/** Returns the index of the lesson to open: the lesson with the id `focus`, or else the last saved one. */
export function firstTutorialStep(focus: string | null): number {
  const namedStep = findKestaniTutorialStep(focus)
  if (namedStep >= 0) return namedStep
  const saved = readKestaniTutorialProgress()
  return saved?.status === 'in_progress' ? clampKestaniTutorialStep(saved.step) : 0
}

/**
 * Returns the progress to save when a lesson is shown. Looking up an earlier lesson does not reduce the saved progress.
 * A completed tutorial stays completed until it is restarted.
 */
export function progressAfterStep(
  saved: KestaniTutorialProgress | null,
  step: number,
  visit: { isReview: boolean; isOpening: boolean },
): KestaniTutorialProgress | null {
  if (saved?.status === 'completed') return saved
  if (saved && visit.isOpening) return saved
  if (visit.isReview && hasLaterProgress(saved, step)) return saved
  return { step, status: 'in_progress' }
}

/** Returns the progress to save when the tutorial is skipped. */
export function progressAfterSkip(
  saved: KestaniTutorialProgress | null,
  step: number,
  isReview: boolean,
): KestaniTutorialProgress | null {
  if (saved?.status === 'completed' || (isReview && hasLaterProgress(saved, step))) return saved
  return { step, status: 'skipped' }
}

const hasLaterProgress = (saved: KestaniTutorialProgress | null, step: number) =>
  saved?.status === 'in_progress' && step <= saved.step
