import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Card } from '../../shell/controls/Card'
import { getNativePlatform } from '../../shell/device/bridge'
import { currentProduct } from '../../shell/product/product'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { useRewardedAd } from '../../store/ads/useRewardedAd'
import { placementCoins } from '../catalogues/adPlacements'
import { DailyWheelCard } from '../daily/DailyWheelCard'
import { SpinningWheel } from '../daily/SpinningWheel'
import { useDailyWheel } from '../daily/useDailyWheel'
import { WheelPanel } from '../daily/WheelPanel'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import './DailyRewardWheelPage.css'

const AD_PLACEMENT_ID = 'lobby_double_wheel_spin'
const AD_REWARD_TEXT = `+${placementCoins(AD_PLACEMENT_ID)} Coins`

/** The daily wheel, with a rewarded ad for additional coins. */
export function DailyRewardWheelPage() {
  const wallet = usePlayerWallet()
  const { identity } = wallet
  const wheel = useDailyWheel({ identity })
  const canDouble = wheel.kind === 'claimed'
  const ad = useRewardedAd({
    placementId: AD_PLACEMENT_ID,
    platformAndroidNative: getNativePlatform() === 'android',
    identity,
    enabled: canDouble,
    onGranted({ coinsBalanceAfter }) {
      if (coinsBalanceAfter !== null) wallet.applyServerWallet({ coins: coinsBalanceAfter })
      wallet.retry()
    },
  })

  return (
    <PremiumPageShell
      title="Daily Reward Wheel"
      subtitle="One free spin every day"
      backTo={currentProduct().routes.lobby}
      noScroll
      testId="daily-wheel-page"
    >
      <div className="wheel-frame" data-testid="daily-wheel-page-frame">
        <WheelPanel
          wheel={<SpinningWheel />}
          eyebrow="Free Every Day"
          title="Spin to Win Coins"
          description="Every slot is a reward — no losing slots, ever. The seventh day of spins in a row doubles the prize."
        >
          <div data-testid="daily-wheel-page-host">
            <DailyWheelCard state={wheel} opensAutomatically />
          </div>
        </WheelPanel>
        {canDouble && (
          <Card className="drwp-double" data-testid="drwp-double-panel">
            <div>
              <h3 className="v-heading">Double My Reward</h3>
              <p>Watch a short ad — receive {AD_REWARD_TEXT} on top of today's spin. One bonus per day.</p>
            </div>
            <RewardedAdCta
              state={ad.state}
              onTrigger={ad.trigger}
              mainLabel={AD_REWARD_TEXT}
              testId="drwp-ad-double-spin"
            />
          </Card>
        )}
      </div>
    </PremiumPageShell>
  )
}
