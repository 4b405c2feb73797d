import { useCallback, useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../../shell/hooks/useMediaQuery'
import { isPageIdle } from '../../../shell/motion/idlePage'

/**
 * Shows the next slide after each interval. The interval restarts when the slide changes, and pauses while `isPaused`
 * is set or the page is hidden or idle.
 */
export function useSlideRotation(count: number, intervalMs: number, isPaused: boolean) {
  const [index, setIndex] = useState(0)
  const step = useCallback((offset: number) => setIndex((index) => (index + offset + count) % count), [count])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the slide restarts the interval
  useEffect(() => {
    if (isPaused || prefersReducedMotion()) return
    const timer = setInterval(() => document.hidden || isPageIdle() || step(1), intervalMs)
    return () => clearInterval(timer)
  }, [index, isPaused, intervalMs, step])

  return { index, show: setIndex, step }
}
