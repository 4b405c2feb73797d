import { useEffect, useState } from 'react'
import { addReplayingListener } from '../../shell/device/earlyEvents'
import { usePageVisible } from '../../shell/hooks/usePageVisible'
import { TIER_PROMOTED_EVENT, TIER_PROMOTION_DISPLAY_MS, type TierPromotion } from '../career/playerTiers'
import { TierMedallion } from './TierMedallion'
import { TierPromotionSparkles } from './TierPromotionSparkles'
import { tierColours } from './tierColours'
import './TierPromotionCinematic.css'
import { Button } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import '../../shell/controls/Dialog.css'

/**
 * An animation over the current page for a player's promotion to a higher tier. A new promotion replaces the current
 * one.
 */
export function TierPromotionCinematic() {
  const [promotion, setPromotion] = useState<TierPromotion | null>(null)
  const isPageVisible = usePageVisible()

  useEffect(() => {
    const listener = (event: Event) => {
      const detail: Partial<TierPromotion> | null = event instanceof CustomEvent ? event.detail : null
      // A new object restarts the timer, even if the same promotion is announced again.
      if (detail?.from && detail.to) setPromotion({ from: detail.from, to: detail.to })
    }
    return addReplayingListener(TIER_PROMOTED_EVENT, listener)
  }, [])

  useEffect(() => {
    if (!promotion || !isPageVisible) return
    const timer = setTimeout(() => setPromotion(null), TIER_PROMOTION_DISPLAY_MS)
    return () => clearTimeout(timer)
  }, [promotion, isPageVisible])

  if (!promotion) return null
  const { from, to } = promotion
  const close = () => setPromotion(null)
  return (
    <div
      className="tier-promotion"
      role="dialog"
      aria-label={`Tier promoted to ${to.name}`}
      data-testid="tier-promotion-cinematic"
      data-tier-to={to.id}
    >
      <button type="button" className="tier-promotion-ground" tabIndex={-1} aria-hidden="true" onClick={close} />
      <div key={to.id} className="v-sheet tier-promotion-panel" style={tierColours(to)}>
        <div className="v-sheen tier-promotion-ribbon">PROMOTED</div>
        <div className="tier-promotion-tiers">
          <div className="tier-promotion-tier">
            <Eyebrow>Previous</Eyebrow>
            <span className="tier-promotion-medallion">
              <TierMedallion tier={from} dim />
            </span>
            <span className="v-heading tier-promotion-name">{from.name}</span>
          </div>
          <svg className="tier-promotion-arrow" viewBox="0 0 56 26" width="56" height="26" aria-hidden="true">
            <path d="M2 13h48M39 3l12 10-12 10" />
          </svg>
          <div className="tier-promotion-tier is-new">
            <Eyebrow>New tier</Eyebrow>
            <span className="tier-promotion-medallion">
              <TierMedallion tier={to} />
              <TierPromotionSparkles />
            </span>
            <span className="v-heading tier-promotion-name">{to.name}</span>
          </div>
        </div>
        <p className="tier-promotion-tagline">{to.tagline}</p>
        <Button tone="gold" className="tier-promotion-continue" data-testid="tier-promotion-continue" onClick={close}>
          Continue
        </Button>
      </div>
    </div>
  )
}
