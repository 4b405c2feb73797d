import { useEffect, useRef } from 'react'
import { useTimedFlag } from '../hooks/useTimedFlag'

/** Returns true for a short time after `value` has changed. */
export function useValueFlash(value: unknown, durationMs = 700): boolean {
  const [flashing, flash] = useTimedFlag(durationMs)
  const seen = useRef(value)
  useEffect(() => {
    if (Object.is(seen.current, value)) return
    seen.current = value
    flash()
  }, [value, flash])
  return flashing
}
