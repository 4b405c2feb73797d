import { Component, type ReactNode } from 'react'

type ErrorBoundaryProps = { children: ReactNode; fallback?: ReactNode }

/** Reports errors thrown while rendering its children, and renders `fallback` instead. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false }
  static getDerivedStateFromError() {
    return { hasError: true }
  }
  override componentDidCatch(error: unknown) {
    window.reportError?.(error)
  }
  override render() {
    return this.state.hasError ? this.props.fallback : this.props.children
  }
}
