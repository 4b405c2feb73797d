import { useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { compactNumberText } from '../prizes/coinTexts'

/**
 * Returns a text with an amount that counts up from 0. The state contains the formatted text instead of the number,
 * because React then skips frames in which the text does not change.
 */
export function usePoolCountUp(value: number, durationMs = 700): string {
  const [shown, setShown] = useState(() => compactNumberText(prefersReducedMotion() ? value : 0))
  useEffect(() => {
    if (prefersReducedMotion()) {
      setShown(compactNumberText(value))
      return
    }
    const start = performance.now()
    let frame = requestAnimationFrame(function step(now) {
      const progress = Math.min(1, Math.max(0, (now - start) / durationMs))
      setShown(compactNumberText(Math.round(value * (1 - (1 - progress) ** 3))))
      if (progress < 1) frame = requestAnimationFrame(step)
    })
    return () => cancelAnimationFrame(frame)
  }, [value, durationMs])
  return shown
}
