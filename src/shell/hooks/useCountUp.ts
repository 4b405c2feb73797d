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
  { durationMs, roundValue: whole, smallestStep = 0, respectsReducedMotion: jumpWhenReduced }: CountUpOptions,
) {
  const [shown, setShown] = useState(value)
  const [isCounting, setIsCounting] = useState(false)
  const target = useRef(value)
  const toWhole = useRef(whole)
  toWhole.current = whole

  useEffect(() => {
    const from = target.current
    target.current = value
    if (from === value) return
    if (Math.abs(value - from) < smallestStep || durationMs <= 0 || (jumpWhenReduced && prefersReducedMotion())) {
      setShown(value)
      setIsCounting(false)
      return
    }
    setIsCounting(true)
    return countFrames(from, value, durationMs, (currentValue) => {
      setShown(currentValue === value ? value : toWhole.current(currentValue))
      if (currentValue === value) setIsCounting(false)
    })
  }, [value, durationMs, smallestStep, jumpWhenReduced])

  return { shown, counting: isCounting }
}
