/*
 * Draws a card with a banner as its heading, an optional description and the rows passed as
 * children.
 */
import type { ComponentProps, ReactNode } from 'react'
import { Banner } from '../../shell/controls/Banner'
import { Card } from '../../shell/controls/Card'
import '../../shell/styles/bannerPlate.css'

/**
 * Other section attributes, such as `id`, are passed on to the `Card`. `title` is not among them:
 * it becomes the heading's text, not a tooltip.
 */
type SettingsSectionProps = ComponentProps<'section'> & {
  title: string
  description?: ReactNode
  /** `danger` is red, for actions that cannot be undone. */
  tone?: 'danger'
  bannerTestId?: string
  testId?: string
}

/** A group of settings with a gold heading. */
export function SettingsSection(props: SettingsSectionProps) {
  const { title, description, tone, bannerTestId, testId, className, children, ...rest } = props
  return (
    <Card {...rest} className={className ? `settings-group ${className}` : 'settings-group'} data-testid={testId}>
      <Banner level={3} className="settings-section-banner" data-tone={tone} data-testid={bannerTestId}>
        <span>{title}</span>
      </Banner>
      {description && <p className="group-desc">{description}</p>}
      {children}
    </Card>
  )
}
