/*
 * Lays out a page that belongs to the settings: an outer page shell, a detail panel inside it,
 * then the hero and the caller's groups. Both shells lead back to the settings route of the
 * current product. The test ids are built directly from `name`, without the `useTestId` function
 * that InfoPanel applies.
 */
import type { ReactNode } from 'react'
import { PremiumSettingsDetailShell } from '../../lobby/settingsKit/PremiumSettingsDetailShell'
import { SettingsPrimitivesStyle } from '../../lobby/settingsKit/SettingsPrimitivesStyle'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import '../../shell/styles/bannerPlate.css'
import './InfoPage.css'

type InfoPageProps = {
  /**
   * Goes with `subtitle` to the outer page shell, while the inner panel is headed by `panelTitle`.
   */
  title: string
  subtitle: string
  panelTitle: string
  icon: ReactNode
  /** "support" gives `support-page`, `support-detail-shell` and `support-page-body`. */
  name: string
  /** A sentence under a drawn badge, at the head of the page. */
  hero: { badge: ReactNode; text: ReactNode }
  children: ReactNode
}

/** A page to read beside the settings: one panel of groups that scrolls under its header. */
export function InfoPage({ title, subtitle, panelTitle, icon, name, hero, children }: InfoPageProps) {
  const { settings } = currentProduct().routes
  return (
    <PremiumPageShell {...{ title, subtitle }} backTo={settings} backLabel="Settings" noScroll testId={`${name}-page`}>
      <SettingsPrimitivesStyle />
      <PremiumSettingsDetailShell title={panelTitle} icon={icon} backTo={settings} testId={`${name}-detail-shell`}>
        <div className="info-body" data-testid={`${name}-page-body`}>
          <div className="info-hero" data-testid={`${name}-hero`}>
            <span className="info-badge" aria-hidden="true">
              {hero.badge}
            </span>
            <p>{hero.text}</p>
          </div>
          {children}
        </div>
      </PremiumSettingsDetailShell>
    </PremiumPageShell>
  )
}

/**
 * Here `name` selects the class of the banner, so "support" gives `support-section-banner`.
 * InfoPage does not hand its own `name` down, so a caller has to repeat it for each group.
 */
type InfoGroupProps = { heading: string; desc?: string; testId: string; name: string; children: ReactNode }

/**
 * `testId` is used exactly as given, and an empty or absent `desc` produces no paragraph.
 */
export const InfoGroup = ({ heading, desc, testId, name, children }: InfoGroupProps) => (
  <section className="settings-group info-group" data-testid={testId}>
    <h3 className={`${name}-section-banner banner-plate`}>{heading}</h3>
    {desc && <p className="group-desc">{desc}</p>}
    {children}
  </section>
)
