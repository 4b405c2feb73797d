import { LegalPage } from '../legal/LegalPage'
import { TERMS_OF_SERVICE } from '../legal/termsOfService'

export const TermsOfServicePage = () => <LegalPage policy={TERMS_OF_SERVICE} />
