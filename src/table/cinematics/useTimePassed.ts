import { useEffect, useState } from 'react'

/** False until the component has been on the table for that long. Redraws don't touch the time. */
export function useTimePassed(ms: number): boolean {
  const [hasPassed, setPassed] = useState(ms <= 0)
  useEffect(() => {
    const timer = setTimeout(() => setPassed(true), ms)
    return () => clearTimeout(timer)
  }, [ms])
  return hasPassed
}
