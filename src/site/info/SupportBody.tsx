/*
 * Builds the Support page inside InfoPanel: the answers, then a report template with the build
 * card and two ways onward, then the social footer. The report text is made once per render and
 * used twice, shown on the page and sent along as the body of a mail link, so the two cannot drift
 * apart. The caller chooses the texts and the prefix of the test ids; the product supplies the
 * name and the route to the About page.
 */
import type { ReactNode } from 'react'
import { BuildInfoCard } from '../../lobby/settingsKit/BuildInfoCard'
import { FaqRow } from '../../lobby/settingsKit/FaqRow'
import { ButtonLink } from '../../shell/controls/Button'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { BUILD_STAMP, buildInfoLine, versionLabel } from '../../shell/product/build'
import { SUPPORT_MAIL } from '../../shell/product/contacts'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { InfoGroup, InfoPanel, type InfoPanelProps } from './InfoPanel'
import { reportTemplate } from './reportTemplate'

export type Faq = { readonly q: string; readonly a: string }

type SupportBodyProps = Pick<InfoPanelProps, 'title' | 'hero' | 'back'> & {
  /** Prefix of the test ids of all groups of text. */
  testIdPrefix: string
  /** Test id of the column that contains the groups of text. */
  bodyId: string
  /**
   * The question serves as React key and must be unique, while the position gives the test id, so
   * the first row ends in `-faq-item-0`. An empty list leaves the group with only its heading and
   * description.
   */
  faq: readonly Faq[]
  faqDesc: string
  reportDesc: ReactNode
  /** Name of the game in the problem report. */
  reportedGame?: string
  /**
   * Label of the version line in the build card. The value beside it comes from `versionLabel`.
   */
  versionRow: string
}

/** Support page with answers to frequent questions and contact details. */
export function SupportBody(props: SupportBodyProps) {
  const { title, hero, back, testIdPrefix, bodyId, faq, faqDesc, reportDesc, reportedGame, versionRow } = props
  const id = useTestId()
  const { name, routes } = currentProduct()
  // Without `reportedGame` the template has no "Game" line and so has five lines instead of six.
  const report = reportTemplate(reportedGame)
  // A mail link needs its line breaks as carriage return plus line feed, hence the replacement in
  // the body only. URLSearchParams writes a space as "+", which mail programs may show literally,
  // so the link below turns each "+" into "%20". That is harmless to a plus sign in the text,
  // which is already encoded as "%2B": "a + b" becomes "a+%2B+b" and then "a%20%2B%20b".
  const mailQuery = new URLSearchParams({ subject: `${name}: report a problem`, body: report.replaceAll('\n', '\r\n') })
  return (
    <InfoPanel
      {...{ title, hero, back }}
      icon="💬"
      testIds={{ panel: 'support-detail-shell', body: bodyId, hero: `${testIdPrefix}-hero` }}
    >
      <InfoGroup page="support" heading="Frequently Asked" desc={faqDesc} testId={id(`${testIdPrefix}-faq`)}>
        {faq.map(({ q, a }, index) => (
          <FaqRow key={q} question={q} answer={a} testId={id(`${testIdPrefix}-faq-item-${index}`)} />
        ))}
      </InfoGroup>
      <InfoGroup
        page="support"
        heading="Report a Problem"
        desc={reportDesc}
        testId={id(`${testIdPrefix}-report-section`)}
      >
        <pre className="report-template" data-testid={id(`${testIdPrefix}-report-template`)}>
          {report}
        </pre>
        <BuildInfoCard
          entries={[
            { label: versionRow, value: versionLabel(), valueTestId: id(`${testIdPrefix}-version-line`) },
            { label: 'Build', value: BUILD_STAMP },
          ]}
          copyText={buildInfoLine()}
          copyLabel="⧉ Copy build info"
          copyTestId={id(`${testIdPrefix}-copy-diagnostic`)}
          testId={id(`${testIdPrefix}-build-info`)}
        />
        <div className="info-ways">
          <a
            className="v-button"
            data-tone="green"
            data-size="small"
            href={`mailto:${SUPPORT_MAIL}?${mailQuery.toString().replaceAll('+', '%20')}`}
            data-testid={id(`${testIdPrefix}-mail-link`)}
          >
            Write to {SUPPORT_MAIL}
          </a>
          <ButtonLink to={routes.about} tone="gold" size="small" data-testid={id(`${testIdPrefix}-about-link`)}>
            About {name} <span aria-hidden="true">→</span>
          </ButtonLink>
        </div>
      </InfoGroup>
      <SocialFollowFooter testId={id(`${testIdPrefix}-social-follow`)} />
    </InfoPanel>
  )
}
