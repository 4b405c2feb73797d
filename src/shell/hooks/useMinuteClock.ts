import { useEffect, useState } from 'react'

/** Returns the current time in milliseconds, and renders again every minute. */
export function useMinuteClock(): number {
  const [nowMs, setNowMs] = useState(Date.now)
  useEffect(() => {
    const timer = setInterval(() => setNowMs(Date.now()), 60_000)
    return () => clearInterval(timer)
  }, [])
  return nowMs
}
