import { useEffect, useState } from 'react'
import { hasRunningMatch } from '../hooks/runningMatch'

/** Most files arrive within this time also on a slow connection. */
const SLOW_AFTER_MS = 15_000

/**
 * Shown below a loading indicator after a long wait. Offers to reload the page, because browsers may wait for minutes
 * for a file that never arrives. During a match it offers nothing.
 */
export function SlowLoading() {
  const [isSlow, setSlow] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_AFTER_MS)
    return () => clearTimeout(timer)
  }, [])
  if (!isSlow || hasRunningMatch()) return null
  return (
    <p className="v-note" data-testid="slow-loading">
      This is taking long to arrive.{' '}
      <button type="button" className="v-link" onClick={() => window.location.reload()}>
        Try again
      </button>
    </p>
  )
}
