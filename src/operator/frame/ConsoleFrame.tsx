import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import '../../shell/controls/layout.css'
import './ConsoleFrame.css'

type ConsoleFrameProps = {
  testId?: string
  header: ReactNode
  footer?: ReactNode
  children: ReactNode
}

/** Page layout of a console: fixed header and footer, scrolling content. */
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
  /** Content on the right side of the header, which tells how recent the data is. */
  children?: ReactNode
}

export function ConsoleHeader({ testId, back, eyebrow, title, children }: ConsoleHeaderProps) {
  return (
    <header className="v-bar console-head" data-testid={testId}>
      {'to' in back ? (
        <ButtonLink size="small" to={back.to} data-testid={back.testId}>
          {back.label}
        </ButtonLink>
      ) : (
        <Button size="small" onClick={back.onClick} data-testid={back.testId}>
          {back.label}
        </Button>
      )}
      <div className="console-name">
        <span className="v-line console-eyebrow">{eyebrow}</span>
        <h1 className="v-heading v-line">{title}</h1>
      </div>
      <div className="v-note console-side">{children}</div>
    </header>
  )
}

type FreshnessIndicatorProps = {
  tone?: 'warn' | 'danger'
  /** True until the first data has been loaded. The indicator is then grey. */
  isOff?: boolean
  children: ReactNode
}

/** Status indicator with a text that tells how recent the data is. */
export function FreshnessIndicator({ tone, isOff, children }: FreshnessIndicatorProps) {
  return (
    <span className="console-fresh" data-tone={isOff ? 'off' : tone}>
      <i className="console-lamp" aria-hidden="true" />
      <span aria-live="polite">{children}</span>
    </span>
  )
}
