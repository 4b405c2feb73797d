import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { PhoneSignInCards } from '../phone/PhoneSignInCards'
import { usePhoneSignIn } from '../phone/usePhoneSignIn'

const TEST_IDS = {
  number: 'phone-signin-phone',
  send: 'phone-signin-request',
  code: 'phone-signin-code',
  verify: 'phone-signin-verify',
}

export function PhoneSignInPage() {
  const signIn = usePhoneSignIn('/lobby')
  return (
    <PremiumPageShell
      title="Sign in with phone"
      subtitle="One-time code · No password"
      backTo="/lobby"
      testId="phone-signin-page"
    >
      <PhoneSignInCards signIn={signIn} leavingText="Returning to lobby..." testIds={TEST_IDS} />
    </PremiumPageShell>
  )
}
