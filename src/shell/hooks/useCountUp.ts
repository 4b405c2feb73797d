import { useEffect, useRef, useState } from 'react'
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
    const start = performance.now()
    setCounting(true)
    let frame = requestAnimationFrame(function step(time) {
      const part = Math.min(1, Math.max(0, (time - start) / durationMs))
      if (part < 1) {
        setShown(toWhole.current(from + (value - from) * (1 - (1 - part) ** 3)))
        frame = requestAnimationFrame(step)
      } else {
        setShown(value)
        setCounting(false)
      }
    })
    return () => cancelAnimationFrame(frame)
  }, [value, durationMs, smallestStep, jumpWhenReduced])

  return { shown, counting }
}
