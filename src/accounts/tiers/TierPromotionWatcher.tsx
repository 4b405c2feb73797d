import { useEffect } from 'react'
import { announceTierPromotion, checkTierPromotion } from '../career/playerTiers'

type TierPromotionWatcherProps = {
  level: number
  /** Whose level it is: what another player of this device has reached is no promotion. */
  playerId?: string
}

/** Announces a promotion once, as soon as it is given a level of a higher tier. */
export function TierPromotionWatcher({ level, playerId }: TierPromotionWatcherProps) {
  useEffect(() => {
    if (!Number.isFinite(level) || level < 1) return
    const promotion = checkTierPromotion(level, playerId)
    if (promotion) announceTierPromotion(promotion)
  }, [level, playerId])
  return null
}
