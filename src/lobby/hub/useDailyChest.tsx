import { placementCoins } from '../../economy/catalogues/adPlacements'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { getNativePlatform } from '../../shell/device/bridge'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { useRewardedAd } from '../../store/ads/useRewardedAd'

const AD_PLACEMENT = 'lobby_daily_chest'

/**
 * Offers coins for watching an ad. Returns a function that renders the button. The page shows the button in two places,
 * and both must have the same state.
 */
export function useDailyChest(wallet: PlayerWallet) {
  const ad = useRewardedAd({
    placementId: AD_PLACEMENT,
    platformAndroidNative: getNativePlatform() === 'android',
    identity: wallet.identity,
    onGranted({ coinsBalanceAfter }) {
      if (coinsBalanceAfter !== null) wallet.applyServerWallet({ coins: coinsBalanceAfter })
      wallet.retry()
    },
  })
  return (testId: string) => (
    <RewardedAdCta
      state={ad.state}
      onTrigger={ad.trigger}
      mainLabel={`+${placementCoins(AD_PLACEMENT)} Coins`}
      testId={testId}
    />
  )
}
