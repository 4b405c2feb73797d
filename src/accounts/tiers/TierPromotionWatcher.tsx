import { useEffect } from 'react'
import { announceTierPromotion, checkTierPromotion } from '../career/playerTiers'

type TierPromotionWatcherProps = {
  level: number
  /** Id of the player, so that a change of the player does not count as a promotion. */
  playerId?: string
}

/** Announces a promotion once when `level` reaches a higher tier. */
export function TierPromotionWatcher({ level, playerId }: TierPromotionWatcherProps) {
  useEffect(() => {
    if (!Number.isFinite(level) || level < 1) return
    const promotion = checkTierPromotion(level, playerId)
    if (promotion) announceTierPromotion(promotion)
  }, [level, playerId])
  return null
}
