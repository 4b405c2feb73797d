import { useEffect, useState } from 'react'

/** The delay that gives the server time to notice that the other page has closed. */
const PAGE_CLOSES_MS = 1000

/**
 * Calls `takeSeat` when the player returns to this page. The player may have closed the other page, and the match would
 * continue without the player. While the other page is open, the server rejects the request.
 */
export function useTurnBack(isAway: boolean, isConnected: boolean, takeSeat: () => void): void {
  const [isTurnedTo, setTurnedTo] = useState(false)
  useEffect(() => {
    if (!isAway) return
    const look = () => setTurnedTo(document.visibilityState === 'visible')
    document.addEventListener('visibilitychange', look)
    return () => {
      document.removeEventListener('visibilitychange', look)
      setTurnedTo(false)
    }
  }, [isAway])
  useEffect(() => {
    if (!isTurnedTo || !isConnected) return
    const timer = setTimeout(() => {
      setTurnedTo(false)
      takeSeat()
    }, PAGE_CLOSES_MS)
    return () => clearTimeout(timer)
  }, [isTurnedTo, isConnected, takeSeat])
}
