import { placementCoins } from '../../economy/catalogues/adPlacements'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { getNativePlatform } from '../../shell/device/bridge'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { useRewardedAd } from '../../store/ads/useRewardedAd'

const PLACEMENT = 'lobby_daily_chest'

/** Coins for watching an ad. Answers how to draw the chest's button: it stands at two places, and the offer is one. */
export function useDailyChest(wallet: PlayerWallet) {
  const ad = useRewardedAd({
    placementId: PLACEMENT,
    platformAndroidNative: getNativePlatform() === 'android',
    who: wallet.who,
    onGranted({ coinsBalanceAfter }) {
      if (coinsBalanceAfter !== null) wallet.applyServerWallet({ coins: coinsBalanceAfter })
      wallet.retry()
    },
  })
  return (testId: string) => (
    <RewardedAdCta
      state={ad.state}
      onTrigger={ad.trigger}
      mainLabel={`+${placementCoins(PLACEMENT)} Coins`}
      testId={testId}
    />
  )
}
