import { useCallback, useEffect, useRef, useState } from 'react'

/** Returns a flag that resets itself after `durationMs`. `raise()` sets the flag and restarts the time. */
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
