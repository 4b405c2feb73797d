import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { SignInBody } from '../signin/SignInBody'
import type { SignInCopy } from '../signin/SignInCard'
import { SignInScenery } from '../signin/SignInScenery'
import { VelmoraSignInHero } from '../signin/VelmoraSignInHero'

const COPY: SignInCopy = {
  guestLabel: 'Enter as Guest — play without an account',
  guestNote: 'No account needed. A premium welcome before your first hand.',
  benefit:
    'Your account has coins, a level and rankings of its own, on every device. Coins that you have as a guest stay on this one.',
  resetNeedsEmail: 'Enter the email you signed up with.',
  resetNotEnabled: "Password reset isn't enabled in this build yet — continue as guest or sign up.",
  resetSent: (email) =>
    `If an account exists for ${email}, a password-reset email is on its way. Check your inbox and spam folder.`,
  confirmationSent: (email) =>
    `We sent a confirmation link to ${email}. Click the link to finish creating your account, then return here to sign in.`,
}

export function SignInPage() {
  useMusicTrack('main_theme_loop')
  return (
    <SignInBody
      copy={COPY}
      showsProviderErrors
      scenery={<SignInScenery />}
      hero={<VelmoraSignInHero />}
      head={
        <div className="signin-design" data-testid="signin-design-header">
          <Eyebrow>Sign in · Welcome to Velmora 304</Eyebrow>
          <div className="v-heading signin-title">Take a seat at the table</div>
          <p className="signin-line">Premium 304 card game. Strategy, trump, bidding — pure skill, zero gambling.</p>
        </div>
      }
    />
  )
}
