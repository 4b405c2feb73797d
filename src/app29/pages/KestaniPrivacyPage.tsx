/*
 * Shows the shared privacy policy in the Kestani frame, adding only the game's name and a closing
 * line in Bengali.
 */
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { LegalPager } from '../../site/legal/LegalPager'
import { bengali, type PolicyCopy } from '../../site/legal/legalText'
import { privacyPolicy } from '../../site/legal/privacyPolicy'

const COPY: PolicyCopy = {
  name: 'Kestani 29 (কেস্তানি ২৯)',
  closing: [bengali('কেস্তানি ২৯ · ব্যক্তিগত তথ্য সুরক্ষা নীতি · প্রকাশক অরভেল গেমস।')],
}

export const KestaniPrivacyPage = () => (
  <KestaniHubFrame page="privacy">
    <LegalPager policy={privacyPolicy(COPY)} />
  </KestaniHubFrame>
)
