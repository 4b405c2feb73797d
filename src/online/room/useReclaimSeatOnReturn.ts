import { useEffect, useState } from 'react'

/** The delay that gives the server time to notice that the other page has closed. */
const PAGE_CLOSE_DELAY_MS = 1000

/**
 * Calls `takeSeat` shortly after the player returns to this page, if the player's seat is in use on another page. That
 * page may have been closed, and the match would continue without the player. If it is still open, the server rejects
 * the request.
 */
export function useReclaimSeatOnReturn(isAway: boolean, isConnected: boolean, takeSeat: () => void): void {
  const [hasPlayerReturned, setHasPlayerReturned] = useState(false)
  useEffect(() => {
    if (!isAway) return
    const handleVisibility = () => setHasPlayerReturned(document.visibilityState === 'visible')
    document.addEventListener('visibilitychange', handleVisibility)
    return () => {
      document.removeEventListener('visibilitychange', handleVisibility)
      setHasPlayerReturned(false)
    }
  }, [isAway])
  useEffect(() => {
    if (!hasPlayerReturned || !isConnected) return
    const timer = setTimeout(() => {
      setHasPlayerReturned(false)
      takeSeat()
    }, PAGE_CLOSE_DELAY_MS)
    return () => clearTimeout(timer)
  }, [hasPlayerReturned, isConnected, takeSeat])
}
