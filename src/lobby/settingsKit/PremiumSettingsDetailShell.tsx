import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import '../../shell/chrome/detail.css'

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
