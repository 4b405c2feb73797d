import { useEffect, useRef, useState } from 'react'
import { countFrames } from './countFrames'
import { prefersReducedMotion } from './useMediaQuery'

export type CountUpOptions = {
  durationMs: number
  /** How a figure between two whole numbers shows. */
  whole: (value: number) => number
  /** Changes smaller than this jump. */
  smallestStep?: number
  /** Whether the figure jumps when the player prefers reduced motion. */
  jumpWhenReduced?: boolean
}

/** Counts from the last target to the new one with a cubic ease-out; the first value shows at once. */
export function useCountUp(value: number, { durationMs, whole, smallestStep = 0, jumpWhenReduced }: CountUpOptions) {
  const [shown, setShown] = useState(value)
  const [counting, setCounting] = useState(false)
  const target = useRef(value)
  const toWhole = useRef(whole)
  toWhole.current = whole

  useEffect(() => {
    const from = target.current
    target.current = value
    if (from === value) return
    if (Math.abs(value - from) < smallestStep || durationMs <= 0 || (jumpWhenReduced && prefersReducedMotion())) {
      setShown(value)
      setCounting(false)
      return
    }
    setCounting(true)
    return countFrames(from, value, durationMs, (counted) => {
      setShown(counted === value ? value : toWhole.current(counted))
      if (counted === value) setCounting(false)
    })
  }, [value, durationMs, smallestStep, jumpWhenReduced])

  return { shown, counting }
}
