/*
 * Shows the support screen: the page shell around a body that gets its questions, texts and test
 * ids from here.
 */
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { InfoBadge } from '../info/InfoPanel'
import { SupportBody } from '../info/SupportBody'
import { SUPPORT_FAQ } from '../info/supportFaq'

/**
 * The back route stands in both the shell and the body, so the two have to be changed together.
 * The report text speaks of a build line "below", and so relies on the body placing that line
 * after it.
 */
export const SupportPage = () => (
  <PremiumPageShell
    title="Support"
    subtitle="FAQ · Report a problem · Build info"
    backTo="/settings"
    backLabel="Settings"
    noScroll
    testId="support-page"
  >
    <SupportBody
      testIdPrefix="support"
      bodyId="support-page-body"
      title="Support"
      back={{ to: '/settings', label: 'Settings' }}
      hero={{
        logo: <InfoBadge glyph="💬" />,
        text: 'Find quick answers below, or report a problem with the build that you are running. A report never holds your cards, your hand or the trump.',
      }}
      faq={SUPPORT_FAQ}
      faqDesc="Quick answers to the most common questions."
      reportDesc="Send us a short note: what you did, what you expected, and what happened. Include the build line below, so that we know the exact version."
      versionRow="App version"
    />
  </PremiumPageShell>
)
