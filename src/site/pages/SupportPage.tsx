import { BuildInfoCard } from '../../lobby/settingsKit/BuildInfoCard'
import { FaqRow } from '../../lobby/settingsKit/FaqRow'
import { ButtonLink } from '../../shell/controls/Button'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { buildInfoLine } from '../../shell/product/build'
import { buildEntries } from '../info/buildEntries'
import { InfoGroup, InfoPage } from '../info/InfoPage'
import { SUPPORT_FAQ } from '../info/supportFaq'

const reportTemplate = () =>
  [
    'Description: <what happened>',
    'Steps:        <how to reproduce>',
    'Expected:     <what you expected to see>',
    'Actual:       <what you saw>',
    `Build:        ${buildInfoLine()}`,
  ].join('\n')

export function SupportPage() {
  return (
    <InfoPage
      name="support"
      title="Support"
      subtitle="FAQ · Report a problem · Build info"
      panelTitle="Support"
      icon="💬"
      hero={{
        badge: '💬',
        text: 'Find quick answers below, or report a problem with the build that you are running. A report never holds your cards, your hand or the trump.',
      }}
    >
      <InfoGroup
        name="support"
        heading="Frequently Asked"
        desc="Quick answers to the most common questions."
        testId="support-faq"
      >
        {SUPPORT_FAQ.map(({ q, a }, place) => (
          <FaqRow key={q} question={q} answer={a} testId={`support-faq-item-${place}`} />
        ))}
      </InfoGroup>
      <InfoGroup
        name="support"
        heading="Report a Problem"
        desc="Send us a short note: what you did, what you expected, and what happened. Include the build line below, so that we know the exact version."
        testId="support-report-section"
      >
        <pre className="report-template" data-testid="support-report-template">
          {reportTemplate()}
        </pre>
        <BuildInfoCard
          entries={buildEntries({ version: 'support-version-line' })}
          copyText={buildInfoLine()}
          copyLabel="⧉ Copy build info"
          copiedLabel="✓ Copied"
          copyTestId="support-copy-diagnostic"
          testId="support-build-info"
        />
        <ButtonLink to="/about" tone="gold" size="small" data-testid="support-about-link">
          About Velmora 304 <span aria-hidden="true">→</span>
        </ButtonLink>
      </InfoGroup>
      <SocialFollowFooter testId="support-social-follow" />
    </InfoPage>
  )
}
