import { Component, type ReactNode } from 'react'

type CrashGuardProps = { children: ReactNode; fallback?: ReactNode }

/** What breaks while drawing is reported and gives way to `fallback`; everything beside it goes on. */
export class CrashGuard extends Component<CrashGuardProps, { broken: boolean }> {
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
