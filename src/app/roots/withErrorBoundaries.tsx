import type { ComponentType } from 'react'
import { ErrorBoundary } from '../ErrorBoundary'

/** Wraps each component in its own error boundary, so that an error removes only that component. */
export const withErrorBoundaries = (roots: ComponentType[]) =>
  roots.map((Root, index) => (
    <ErrorBoundary key={index}>
      <Root />
    </ErrorBoundary>
  ))
