import type { ReactNode } from 'react'
import { Button } from './Button'
import { Spinner } from './Spinner'
import './controls.css'

type StateProps = {
  title?: string
  children?: ReactNode
  /** A small drawing above the words. */
  sign?: ReactNode
  /** What the player can do about it. */
  action?: ReactNode
  testId?: string
}

/** A list or page without anything in it. */
export function EmptyState({ title, children, sign, action, testId }: StateProps) {
  return (
    <div className="v-state" data-testid={testId}>
      {sign && (
        <span className="v-state-sign" aria-hidden="true">
          {sign}
        </span>
      )}
      {title && <strong className="v-state-title">{title}</strong>}
      {children && <p className="v-state-text">{children}</p>}
      {action}
    </div>
  )
}

export function LoadingState({ text = 'Loading…', testId }: { text?: string; testId?: string }) {
  return (
    <div className="v-state" role="status" data-testid={testId}>
      <Spinner />
      <span>{text}</span>
    </div>
  )
}

type FailedStateProps = { text: string; onRetry?: () => void; retryLabel?: string; testId?: string }

/** Says what went wrong, and offers another try where one can help. */
export function FailedState({ text, onRetry, retryLabel = 'Retry', testId }: FailedStateProps) {
  return (
    <div className="v-state" role="alert" data-testid={testId}>
      <p className="v-state-text">{text}</p>
      {onRetry && (
        <Button size="small" onClick={onRetry} data-testid={testId && `${testId}-retry`}>
          {retryLabel}
        </Button>
      )}
    </div>
  )
}
