import { type RefObject, useLayoutEffect, useState } from 'react'
import { artboardScaleAt } from './artboardOf'
import { type HitStrip, hitStrips } from './hitStrips'

/** Measured only when the hand or the screen changes; `layoutKey` names everything of the hand that matters. */
export function useHitStrips(fan: RefObject<HTMLElement | null>, layoutKey: string, dealing: boolean): HitStrip[] {
  const [strips, setStrips] = useState<HitStrip[]>([])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what is measured
  useLayoutEffect(() => {
    const measure = () => {
      const element = fan.current
      if (!element || dealing) return setStrips([])
      const cards = [...element.querySelectorAll<HTMLElement>('[data-card-state]')].map((card) => ({
        id: card.dataset.cardId ?? '',
        box: card.getBoundingClientRect(),
      }))
      setStrips(hitStrips(cards, element.getBoundingClientRect(), artboardScaleAt(element)))
    }
    measure()
    window.addEventListener('resize', measure)
    window.addEventListener('orientationchange', measure)
    return () => {
      window.removeEventListener('resize', measure)
      window.removeEventListener('orientationchange', measure)
    }
  }, [fan, layoutKey, dealing])
  return strips
}
