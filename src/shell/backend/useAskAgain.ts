import { useEffect, useRef } from 'react'

/** What a lost line has kept from a page is asked for again by itself: when there is a line, or somebody looks again. */
export function useAskAgain(hasFailed: boolean, ask: () => void): void {
  const latest = useRef(ask)
  latest.current = ask
  useEffect(() => {
    if (!hasFailed) return
    const look = () => {
      if (!document.hidden) latest.current()
    }
    window.addEventListener('online', look)
    document.addEventListener('visibilitychange', look)
    return () => {
      window.removeEventListener('online', look)
      document.removeEventListener('visibilitychange', look)
    }
  }, [hasFailed])
}
