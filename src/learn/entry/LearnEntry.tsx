/*
 * Lays out a tutorial's entry page purely from its props: a heading with an optional picture, one
 * button per action, and a note on saved progress. It holds no state, and a press goes straight to
 * the action's `onPress`. The order of the actions matters, as the one at index 0 gets the gold
 * tone and the rest the quiet one. Each action's `testId` is also its React key, so two actions
 * must not share one.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { HeroHead } from '../../shell/controls/HeroHead'
import type { LearnAction } from './learnActions'
import './LearnEntry.css'

type LearnEntryProps = {
  testId: string
  footTestId: string
  /** Shown beside the text on wide screens. */
  picture?: ReactNode
  title: string
  /**
   * Becomes the heading's `aside`, and may hold markup as well as plain text.
   */
  description: ReactNode
  /** The first action is the primary one. */
  actions: readonly LearnAction[]
}

/** Entry page of a tutorial: starts it, resumes it, or opens a reference page. */
export const LearnEntry = ({ testId, footTestId, picture, title, description, actions }: LearnEntryProps) => (
  <div className="learn-entry" data-testid={testId}>
    <div className="learn-hero">
      {picture && (
        <div className="learn-cards" aria-hidden="true">
          {picture}
        </div>
      )}
      <HeroHead roomy align="start" eyebrow="Learn the loop" title={title} aside={description} />
    </div>
    <div className="learn-actions">
      {actions.map(({ testId, title, sub, badge, onPress }, index) => (
        <Button
          key={testId}
          tone={index === 0 ? 'gold' : 'quiet'}
          className="learn-action"
          data-testid={testId}
          onClick={onPress}
        >
          <span className="learn-action-title">
            {title}
            {badge && <Chip className="learn-action-step">{badge}</Chip>}
          </span>
          <span className="learn-action-sub">{sub}</span>
          <span className="learn-action-arrow" aria-hidden="true">
            →
          </span>
        </Button>
      ))}
    </div>
    <footer className="v-note learn-foot" data-testid={footTestId}>
      Tutorial progress is saved locally on this device.
    </footer>
  </div>
)
