import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { PhoneSignInStage } from '../phone/PhoneSignInStage'
import { PhoneSignInSteps } from '../phone/PhoneSignInSteps'
import { VelmoraSignInHero } from '../signin/VelmoraSignInHero'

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
    <PhoneSignInStage hero={<VelmoraSignInHero level={2} />}>
      <PhoneSignInSteps leavingText="Returning to lobby..." testIds={TEST_IDS} />
    </PhoneSignInStage>
  </PremiumPageShell>
)
