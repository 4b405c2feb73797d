import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { PhoneSignInBody } from '../phone/PhoneSignInBody'

const TEST_IDS = {
  number: 'phone-signin-phone',
  send: 'phone-signin-request',
  code: 'phone-signin-code',
  verify: 'phone-signin-verify',
}

export const PhoneSignInPage = () => (
  <PremiumPageShell
    title="Sign in with phone"
    subtitle="One-time code · No password"
    backTo="/lobby"
    testId="phone-signin-page"
  >
    <PhoneSignInBody leavingText="Returning to lobby..." testIds={TEST_IDS} />
  </PremiumPageShell>
)
