import { LegalPage } from '../legal/LegalPage'
import { PRIVACY_POLICY } from '../legal/privacyPolicy'

export const PrivacyPolicyPage = () => <LegalPage policy={PRIVACY_POLICY} />
