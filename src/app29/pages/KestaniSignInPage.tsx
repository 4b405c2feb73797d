/*
 * Dresses the shared sign-in form for Kestani 29: this page supplies the wording, scenery, hero
 * and footer, and `SignInBody` does the signing in. The test id prefix is passed through a
 * context, so that controls deep inside the shared form can pick it up without a prop.
 */
import { SignInBody } from '../../accounts/signin/SignInBody'
import type { SignInCopy } from '../../accounts/signin/SignInCard'
import { useKestaniPageTitle } from '../../game29/frame/useKestaniPageTitle'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { PRODUCTS } from '../../shell/product/product'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { KestaniPublisherLine } from '../entry/KestaniPublisherLine'
import { KestaniSignInHero } from '../entry/KestaniSignInHero'
import { KestaniSignInScenery } from '../entry/KestaniSignInScenery'

const COPY: SignInCopy = {
  guestLabel: 'Enter as Guest — play Kestani 29 without an account',
  guestNote: 'No account needed. Sign in later to save your match history.',
  phoneLink: 'Or sign in with a phone number →',
  benefit:
    'Your account has coins, a ranking and match results of its own, on every device. Coins that you have as a guest stay on this one.',
  resetNeedsEmail: 'Enter the email on your Kestani 29 account first.',
  // Worded with "if", so the message does not tell whether the email has an account. Keep it that
  // way.
  resetSent: () => 'If an account exists for that email, we sent a reset link. Check your inbox.',
  // Names the address, so that the player can spot a typing mistake before waiting for the mail.
  confirmationSent: (email) =>
    `We sent a confirmation link to ${email}. Click the link to finish creating your Kestani 29 account, then return here to sign in.`,
}

export function KestaniSignInPage() {
  useKestaniPageTitle('Sign In')
  useMusicTrack('main_theme_loop')
  return (
    <TestIdPrefixContext value={PRODUCTS.kestani29.testIdPrefix}>
      <SignInBody
        copy={COPY}
        scenery={<KestaniSignInScenery />}
        hero={<KestaniSignInHero />}
        subtitle="Premium 29-point card game · Strategy, hidden trump, partnership bidding"
        foot={<KestaniPublisherLine />}
      />
    </TestIdPrefixContext>
  )
}
