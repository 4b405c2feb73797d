import { useEffect, useRef, useState } from 'react'
import { countFrames } from './countFrames'
import { prefersReducedMotion } from './useMediaQuery'

export type CountUpOptions = {
  durationMs: number
  /** Rounds the intermediate values of the animation. */
  roundValue: (value: number) => number
  /** Smallest change that is animated. */
  smallestStep?: number
  /** If true, the number is not animated for players who prefer reduced motion. */
  respectsReducedMotion?: boolean
}

/** Animates a number from its previous value to the new one. The first value is shown at once. */
export function useCountUp(
  value: number,
  { durationMs, roundValue, smallestStep = 0, respectsReducedMotion }: CountUpOptions,
) {
  const [shown, setShown] = useState(value)
  const [isCounting, setIsCounting] = useState(false)
  const target = useRef(value)
  const latestRoundValue = useRef(roundValue)
  latestRoundValue.current = roundValue

  useEffect(() => {
    const from = target.current
    target.current = value
    if (from === value) return
    if (Math.abs(value - from) < smallestStep || durationMs <= 0 || (respectsReducedMotion && prefersReducedMotion())) {
      setShown(value)
      setIsCounting(false)
      return
    }
    setIsCounting(true)
    return countFrames(from, value, durationMs, (currentValue) => {
      setShown(currentValue === value ? value : latestRoundValue.current(currentValue))
      if (currentValue === value) setIsCounting(false)
    })
  }, [value, durationMs, smallestStep, respectsReducedMotion])

  return { shown, counting: isCounting }
}
