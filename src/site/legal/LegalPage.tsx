import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LegalPager } from './LegalPager'
import type { LegalDocument } from './legalText'

/** A policy page of the 304 product. */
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
