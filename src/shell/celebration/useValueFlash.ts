import { useEffect, useRef } from 'react'
import { useTimedFlag } from '../hooks/useTimedFlag'

/** Returns true for a short time after `value` has changed. */
export function useValueFlash(value: unknown, durationMs = 700): boolean {
  const [flashing, flash] = useTimedFlag(durationMs)
  const lastValue = useRef(value)
  useEffect(() => {
    if (Object.is(lastValue.current, value)) return
    lastValue.current = value
    flash()
  }, [value, flash])
  return flashing
}
