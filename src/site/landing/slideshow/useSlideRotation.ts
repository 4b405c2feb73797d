import { useCallback, useEffect, useState } from 'react'
import { prefersReducedMotion } from '../../../shell/hooks/useMediaQuery'
import { isPageResting } from '../../../shell/motion/restingPage'

/** Advances to the next slide after a full interval without a change. Pauses while `isPaused` or out of view. */
export function useSlideRotation(count: number, intervalMs: number, isPaused: boolean) {
  const [index, setIndex] = useState(0)
  const step = useCallback((by: number) => setIndex((index) => (index + by + count) % count), [count])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the slide restarts the interval
  useEffect(() => {
    if (isPaused || prefersReducedMotion()) return
    const timer = setInterval(() => document.hidden || isPageResting() || step(1), intervalMs)
    return () => clearInterval(timer)
  }, [index, isPaused, intervalMs, step])

  return { index, show: setIndex, step }
}
