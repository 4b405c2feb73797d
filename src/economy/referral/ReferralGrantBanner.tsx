import { GrantBanner } from '../wallet/GrantBanner'

/** Tells players who were invited by a friend that they have received their coins. */
export const ReferralGrantBanner = ({ coins, onDismiss }: { coins: number; onDismiss: () => void }) => (
  <GrantBanner
    title="A friend has invited you"
    coins={coins}
    onDismiss={onDismiss}
    message="Velmora Coins for your new account."
    testId="referral-grant-banner"
  />
)
