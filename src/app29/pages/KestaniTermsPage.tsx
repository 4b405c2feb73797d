/*
 * Shows the shared terms of service under the name of Kestani 29; `termsOfService` builds the
 * policy from the copy below, and `LegalPager` displays it.
 */
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { LegalPager } from '../../site/legal/LegalPager'
import { bengali, type PolicyCopy } from '../../site/legal/legalText'
import { termsOfService } from '../../site/legal/termsOfService'

const COPY: PolicyCopy = {
  name: 'Kestani 29 (কেস্তানি ২৯)',
  closing: [bengali('কেস্তানি ২৯ · ব্যবহার শর্তাবলি · প্রকাশক অরভেল গেমস।')],
}

export const KestaniTermsPage = () => (
  <KestaniHubFrame page="terms">
    <LegalPager policy={termsOfService(COPY)} />
  </KestaniHubFrame>
)
