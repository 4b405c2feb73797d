import type { ReactNode } from 'react'

/** A button on the entry page of a tutorial. */
export type LearnAction = {
  readonly testId: string
  readonly title: string
  readonly sub: ReactNode
  /** Short label beside the title. */
  readonly badge?: string
  readonly onPress: () => void
}

type TutorialNavigation = {
  testIdPrefix: string
  progress: { readonly step: number; readonly status: string } | null
  stepCount: number
  startSubtitle: string
  onResume: () => void
  onStartAfresh: () => void
}

/**
 * Returns the buttons for a tutorial: "Resume" if one is in progress, otherwise "Start"; and "Restart" if the player
 * has opened the tutorial before.
 */
export function tutorialActions(navigation: TutorialNavigation): LearnAction[] {
  const { testIdPrefix, progress, stepCount, startSubtitle, onResume, onStartAfresh } = navigation
  const resume: LearnAction = {
    testId: `${testIdPrefix}-resume`,
    title: 'Resume tutorial',
    sub: 'Pick up where you left off.',
    badge: `Step ${Math.min((progress?.step ?? 0) + 1, stepCount)} of ${stepCount}`,
    onPress: onResume,
  }
  const start: LearnAction = {
    testId: `${testIdPrefix}-start`,
    title: 'Start tutorial',
    sub: startSubtitle,
    onPress: onStartAfresh,
  }
  const restart: LearnAction = {
    testId: `${testIdPrefix}-restart`,
    title: 'Restart tutorial',
    sub: 'Reset progress and start fresh from Step 1.',
    onPress: onStartAfresh,
  }
  return [progress?.status === 'in_progress' ? resume : start, ...(progress ? [restart] : [])]
}
