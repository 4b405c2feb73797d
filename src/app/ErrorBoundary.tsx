import { Component, type ReactNode } from 'react'

type ErrorBoundaryProps = { children: ReactNode; fallback?: ReactNode }

/** Reports errors thrown while rendering its children, and renders `fallback` instead. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { broken: boolean }> {
  override state = { broken: false }
  static getDerivedStateFromError() {
    return { broken: true }
  }
  override componentDidCatch(error: unknown) {
    window.reportError?.(error)
  }
  override render() {
    return this.state.broken ? this.props.fallback : this.props.children
  }
}
