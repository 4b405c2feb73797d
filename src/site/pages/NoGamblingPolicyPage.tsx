import { LegalPage } from '../legal/LegalPage'
import { NO_GAMBLING_POLICY } from '../legal/noGamblingPolicy'

export const NoGamblingPolicyPage = () => <LegalPage policy={NO_GAMBLING_POLICY} />
