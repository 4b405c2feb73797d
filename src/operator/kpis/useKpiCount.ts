import { useEffect, useRef, useState } from 'react'
import { countFrames } from '../../shell/hooks/countFrames'
import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import type { KpiValue } from './kpiFormats'

/**
 * Returns the number to display, which is animated: from 0 to the first value, and later from the displayed value to
 * the next one.
 */
export function useKpiCount(target: KpiValue, durationMs = 1200): number {
  const [shown, setShown] = useState(() => (prefersReducedMotion() ? (target ?? 0) : 0))
  const displayedValue = useRef(shown)
  useEffect(() => {
    const show = (value: number) => {
      displayedValue.current = value
      setShown(value)
    }
    if (typeof target !== 'number' || prefersReducedMotion()) return show(target ?? 0)
    return countFrames(displayedValue.current, target, Math.max(120, durationMs), show)
  }, [target, durationMs])
  return shown
}
