/*
 * Provides the frame that AboutBody and SupportBody fill: a detail panel with a hero at its head
 * and groups of text below. InfoPanel turns the bare ids in `testIds` into final ones itself,
 * whereas InfoGroup expects an id that the caller has already passed through `useTestId`.
 */
import type { ReactNode } from 'react'
import { PremiumSettingsDetailShell } from '../../lobby/settingsKit/PremiumSettingsDetailShell'
import { SettingsPrimitivesStyle } from '../../lobby/settingsKit/SettingsPrimitivesStyle'
import { Banner } from '../../shell/controls/Banner'
import { useTestId } from '../../shell/product/testIds'
import './InfoPanel.css'

export type InfoPanelProps = {
  title: string
  icon: ReactNode
  back: { to: string; label: string }
  /** Head of the panel: logo or `InfoBadge`, a sentence, and optionally a line in Bengali (`below`). */
  hero: { logo: ReactNode; text: ReactNode; below?: ReactNode }
  /**
   * Bare ids without the product's prefix, since InfoPanel adds it. With the prefix "kestani29-",
   * the body id "sp-body" becomes "kestani29-sp-body".
   */
  testIds: { panel: string; body: string; hero: string }
  children: ReactNode
}

/** Layout of the About and Support pages: a panel with groups of text, in the style of the settings page. */
export function InfoPanel({ title, icon, back, hero, testIds, children }: InfoPanelProps) {
  const id = useTestId()
  return (
    <>
      <SettingsPrimitivesStyle />
      <PremiumSettingsDetailShell
        {...{ title, icon }}
        backTo={back.to}
        backLabel={back.label}
        testId={id(testIds.panel)}
      >
        <div className="info-body" data-testid={id(testIds.body)}>
          <div className="info-hero" data-testid={id(testIds.hero)}>
            {hero.logo}
            <div className="info-words">
              <p>{hero.text}</p>
              {hero.below}
            </div>
          </div>
          {children}
        </div>
      </PremiumSettingsDetailShell>
    </>
  )
}

/**
 * The glyph is hidden from screen readers, so the text of the hero has to carry the meaning alone.
 */
export const InfoBadge = ({ glyph }: { glyph: string }) => (
  <span className="info-badge" aria-hidden="true">
    {glyph}
  </span>
)

type InfoGroupProps = {
  /**
   * Becomes part of the banner's class, such as `about-section-banner`, so a new value needs a
   * matching style.
   */
  page: 'about' | 'support'
  heading: string
  desc?: ReactNode
  testId: string
  children: ReactNode
}

export const InfoGroup = ({ page, heading, desc, testId, children }: InfoGroupProps) => (
  <section className="settings-group info-group" data-testid={testId}>
    <Banner level={3} className={`${page}-section-banner`}>
      {heading}
    </Banner>
    {desc && <p className="group-desc">{desc}</p>}
    {children}
  </section>
)
