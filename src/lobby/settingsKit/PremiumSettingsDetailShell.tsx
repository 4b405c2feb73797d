import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import '../../shell/chrome/detail.css'

type PremiumSettingsDetailShellProps = {
  title: string
  icon?: ReactNode
  /** Path that the Back button opens. Without a path, the button calls `onBack`. */
  backTo?: string
  onBack?: () => void
  /** Short name of the page that the Back button leads to. */
  backLabel?: string
  testId?: string
  children?: ReactNode
}

/** Panel that fills the page: the header is fixed, and the body scrolls. */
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
    size: 'small',
    'data-testid': 'settings-detail-back',
    'aria-label': /^back to /i.test(backLabel) ? backLabel : `Back to ${backLabel}`,
    children: `‹ ${backLabel}`,
  } as const
  return (
    <section className="v-detail psds-panel" aria-label={`${title} — settings detail`} data-testid={testId}>
      <header className="v-detail-head psds-header">
        {backTo ? <ButtonLink to={backTo} {...back} /> : <Button onClick={onBack} {...back} />}
        {icon && (
          <span className="v-detail-sign psds-title-icon" aria-hidden="true">
            {icon}
          </span>
        )}
        <h2 className="v-polished v-line v-detail-title">{title}</h2>
      </header>
      <div className="v-detail-body psds-body" data-testid="settings-detail-body">
        {children}
      </div>
    </section>
  )
}
