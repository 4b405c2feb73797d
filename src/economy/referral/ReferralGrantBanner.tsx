import { GrantBanner } from '../wallet/GrantBanner'

/** Tells players who were invited by a friend that they have received their coins. */
export const ReferralGrantBanner = ({ coins }: { coins: number }) => (
  <GrantBanner
    title="A friend has invited you"
    coins={coins}
    message="Velmora Coins for your new account."
    testId="referral-grant-banner"
  />
)
