/*
 * Places the shared phone sign-in steps in the Kestani frame, with the game's own hero, texts and
 * test ids. The page holds no state: the number, the code and the progress between the steps are
 * left to PhoneSignInSteps.
 */
import { PhoneSignInStage } from '../../accounts/phone/PhoneSignInStage'
import { PhoneSignInSteps } from '../../accounts/phone/PhoneSignInSteps'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { KestaniPublisherLine } from '../entry/KestaniPublisherLine'
import { KestaniSignInHero } from '../entry/KestaniSignInHero'

/**
 * Grouped by card: entering the number, entering the code, and the finished sign-in.
 */
const TEST_IDS = {
  numberCard: 'kestani29-phone-request',
  number: 'kestani29-phone-input',
  send: 'kestani29-phone-request-btn',
  codeCard: 'kestani29-phone-verify',
  code: 'kestani29-phone-code-input',
  verify: 'kestani29-phone-verify-btn',
  doneCard: 'kestani29-phone-authenticated',
}

export const KestaniPhoneSignInPage = () => (
  <KestaniHubFrame page="phoneSignIn">
    <PhoneSignInStage hero={<KestaniSignInHero level={2} />}>
      <Eyebrow>Kestani 29 · Phone Sign-In</Eyebrow>
      <Bn as="p">কেস্তানি ২৯ — ফোন নম্বর দিয়ে প্রবেশ</Bn>
      <PhoneSignInSteps leavingText="Returning to the Kestani 29 lobby..." testIds={TEST_IDS} />
      <KestaniPublisherLine />
    </PhoneSignInStage>
  </KestaniHubFrame>
)
