import type { ReactNode } from 'react'
import { Link } from 'react-router'
import './ConsoleFrame.css'

type ConsoleFrameProps = {
  testId?: string
  header: ReactNode
  footer?: ReactNode
  children: ReactNode
}

/** One screen of instruments: what stands at its head and foot stays, what lies between scrolls where it must. */
export function ConsoleFrame({ testId, header, footer, children }: ConsoleFrameProps) {
  return (
    <div className="console t-premium-shell" data-testid={testId}>
      {header}
      <main className="console-body">{children}</main>
      {footer}
    </div>
  )
}

type ConsoleHeaderProps = {
  testId?: string
  back: { to: string; label: string; testId: string } | { onClick: () => void; label: string; testId: string }
  eyebrow: string
  title: string
  /** The far side: how fresh the figures are. */
  children?: ReactNode
}

export function ConsoleHeader({ testId, back, eyebrow, title, children }: ConsoleHeaderProps) {
  return (
    <header className="console-head" data-testid={testId}>
      {'to' in back ? (
        <Link className="console-back" to={back.to} data-testid={back.testId}>
          {back.label}
        </Link>
      ) : (
        <button type="button" className="console-back" onClick={back.onClick} data-testid={back.testId}>
          {back.label}
        </button>
      )}
      <div className="console-name">
        <span className="console-eyebrow">{eyebrow}</span>
        <h1>{title}</h1>
      </div>
      <div className="console-side">{children}</div>
    </header>
  )
}

type FreshnessLampProps = {
  tone?: 'warn' | 'danger' /** Nothing has been read yet. */
  isOff?: boolean
  children: ReactNode
}

/** How fresh the figures are, beside a lamp. */
export function FreshnessLamp({ tone, isOff, children }: FreshnessLampProps) {
  return (
    <span className="console-fresh" data-tone={isOff ? 'off' : tone}>
      <i aria-hidden="true" />
      <span aria-live="polite">{children}</span>
    </span>
  )
}
