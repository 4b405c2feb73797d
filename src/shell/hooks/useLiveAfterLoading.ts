import { useEffect, useState } from 'react'

/** Screen readers notice a change with a delay. */
const DELAY_MS = 1000

/**
 * Returns the value of `aria-live` for an area that loads its content when the page opens. Only later changes are
 * announced. Otherwise, players would hear all such areas whenever they open the page.
 */
export function useLiveAfterLoading(isLoaded: boolean): 'off' | 'polite' {
  const [isLive, setLive] = useState(false)
  useEffect(() => {
    if (!isLoaded) return
    const timer = setTimeout(() => setLive(true), DELAY_MS)
    return () => clearTimeout(timer)
  }, [isLoaded])
  return isLive ? 'polite' : 'off'
}
