import type { ComponentProps, ReactNode } from 'react'
import '../../shell/styles/bannerPlate.css'

type SettingsSectionProps = ComponentProps<'section'> & {
  title: string
  description?: ReactNode
  /** Red: what is done here cannot be undone. */
  tone?: 'danger'
  bannerTestId?: string
  testId?: string
}

/** What belongs together, under a banner of gold. */
export function SettingsSection(props: SettingsSectionProps) {
  const { title, description, tone, bannerTestId, testId, className, children, ...rest } = props
  return (
    <section {...rest} className={className ? `settings-group ${className}` : 'settings-group'} data-testid={testId}>
      <h3 className="settings-section-banner banner-plate" data-tone={tone} data-testid={bannerTestId}>
        <span>{title}</span>
      </h3>
      {description && <p className="group-desc">{description}</p>}
      {children}
    </section>
  )
}
