import type { ReactNode } from 'react'
import { Button } from './Button'
import { Spinner } from './Spinner'
import './controls.css'

type StateProps = {
  title?: string
  children?: ReactNode
  /** A small drawing above the text. */
  picture?: ReactNode
  /** A button or link with which the player can react. */
  action?: ReactNode
  testId?: string
}

/** Placeholder for an empty list or page. */
export function EmptyState({ title, children, picture, action, testId }: StateProps) {
  return (
    <div className="v-state" data-testid={testId}>
      {picture && (
        <span className="v-state-sign" aria-hidden="true">
          {picture}
        </span>
      )}
      {title && <strong className="v-state-title">{title}</strong>}
      {children && <p className="v-state-text">{children}</p>}
      {action}
    </div>
  )
}

type LoadingStateProps = Pick<StateProps, 'children' | 'testId'> & { text?: string }

export function LoadingState({ text = 'Loading…', children, testId }: LoadingStateProps) {
  return (
    <div className="v-state" role="status" data-testid={testId}>
      <Spinner />
      <span>{text}</span>
      {children}
    </div>
  )
}

type FailedStateProps = {
  title?: string
  /** A text for players, never the backend's own error message. */
  text: string
  onRetry?: () => void
  retryLabel?: string
  testId?: string
  retryTestId?: string
}

/** A playing card with an exclamation mark. */
const ErrorCard = () => (
  <svg viewBox="0 0 44 44" className="v-state-lost" aria-hidden="true">
    <path d="m12.500 9.500 17-3.500 6 28.500-17 3.500z" />
    <path d="m22.300 14.500 2.100 10.300M25.600 30v.1" />
  </svg>
)

/** An error message, with a retry button if `onRetry` is given. */
export function FailedState({ title, text, onRetry, retryLabel = 'Retry', testId, ...ids }: FailedStateProps) {
  const { retryTestId = testId && `${testId}-retry` } = ids
  return (
    <div className="v-state" role="alert" data-testid={testId}>
      <span className="v-state-sign">
        <ErrorCard />
      </span>
      {title && <strong className="v-state-title">{title}</strong>}
      <p className="v-state-text">{text}</p>
      {onRetry && (
        <Button size="small" onClick={onRetry} data-testid={retryTestId}>
          {retryLabel}
        </Button>
      )}
    </div>
  )
}
