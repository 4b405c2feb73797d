import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LegalPager } from './LegalPager'
import type { LegalDocument } from './legalText'

/** Page of Velmora 304 that shows a legal document, such as the privacy policy. */
export const LegalPage = ({ policy }: { policy: LegalDocument }) => (
  <PremiumPageShell
    title={policy.title}
    subtitle={`Last updated: ${policy.date}`}
    backTo="/"
    showHome
    homeTo="/lobby"
    noScroll
    testId={policy.testId}
  >
    <LegalPager policy={policy} />
  </PremiumPageShell>
)
