/*
 * Renders the terms for this product, without closing blocks.
 */
import { LegalPage } from '../legal/LegalPage'
import { termsOfService } from '../legal/termsOfService'

export const TermsOfServicePage = () => <LegalPage policy={termsOfService({ name: 'Velmora 304' })} />
