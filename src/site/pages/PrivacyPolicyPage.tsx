/*
 * Renders the privacy policy for this product in the legal page.
 */
import { LegalPage } from '../legal/LegalPage'
import { privacyPolicy } from '../legal/privacyPolicy'

export const PrivacyPolicyPage = () => <LegalPage policy={privacyPolicy({ name: 'Velmora 304' })} />
