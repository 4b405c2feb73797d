import { CLOSED_TEST_COINS } from '../catalogues/prices'
import { GRANT_BANNER_MS, GrantBanner } from '../wallet/GrantBanner'

type ClosedTestGrantBannerProps = {
  grantAppliedThisSession: boolean
  onDismiss?: () => void
  /** Time after which the banner disappears. With 0 it stays until the player dismisses it. */
  autoDismissMs?: number
}

/** Tells closed testers that they have received their coins. */
export const ClosedTestGrantBanner = ({
  grantAppliedThisSession,
  onDismiss,
  autoDismissMs = GRANT_BANNER_MS,
}: ClosedTestGrantBannerProps) =>
  grantAppliedThisSession && (
    <GrantBanner
      title="Closed Testing Bonus"
      coins={CLOSED_TEST_COINS}
      message="Velmora Coins have been added for testing."
      onDismiss={onDismiss}
      autoDismissMs={autoDismissMs >= 0 ? autoDismissMs : GRANT_BANNER_MS}
      testId="closed-test-grant-banner"
    />
  )
