import type { ReactNode } from 'react'
import { Link } from 'react-router'

type PremiumSettingsDetailShellProps = {
  title: string
  icon?: ReactNode
  /** The way back: a page, or else `onBack`. */
  backTo?: string
  onBack?: () => void
  /** Where the way back leads, in a word. */
  backLabel?: string
  testId?: string
  children?: ReactNode
}

/** A panel that fills its page: the header stays, the body scrolls. */
export function PremiumSettingsDetailShell({
  title,
  icon,
  backTo,
  onBack,
  backLabel = 'Settings',
  testId = 'settings-detail-shell',
  children,
}: PremiumSettingsDetailShellProps) {
  const back = {
    className: 'psds-back',
    'data-testid': 'settings-detail-back',
    'aria-label': /^back to /i.test(backLabel) ? backLabel : `Back to ${backLabel}`,
    children: `‹ ${backLabel}`,
  }
  return (
    <section className="psds-panel" aria-label={`${title} — settings detail`} data-testid={testId}>
      <header className="psds-header">
        {backTo ? <Link to={backTo} {...back} /> : <button type="button" onClick={onBack} {...back} />}
        {icon && (
          <span className="psds-title-icon" aria-hidden="true">
            {icon}
          </span>
        )}
        <h2 className="psds-title">{title}</h2>
      </header>
      <div className="psds-body" data-testid="settings-detail-body">
        {children}
      </div>
    </section>
  )
}
