import { useEffect, useState } from 'react'

/** Returns true once the component has been mounted for `ms`. Renders do not restart the time. */
export function useTimePassed(ms: number): boolean {
  const [hasPassed, setPassed] = useState(ms <= 0)
  useEffect(() => {
    const timer = setTimeout(() => setPassed(true), ms)
    return () => clearTimeout(timer)
  }, [ms])
  return hasPassed
}
