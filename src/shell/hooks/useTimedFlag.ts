import { useCallback, useEffect, useRef, useState } from 'react'

/** A flag that falls back by itself: `raise()` starts (or restarts) its time. */
export function useTimedFlag(durationMs: number): [raised: boolean, raise: () => void] {
  const [raised, setRaised] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const raise = useCallback(() => {
    clearTimeout(timer.current)
    setRaised(true)
    timer.current = setTimeout(() => setRaised(false), durationMs)
  }, [durationMs])
  useEffect(() => () => clearTimeout(timer.current), [])
  return [raised, raise]
}
