import { useEffect, useState } from 'react'

/** Gives the server time to notice that the other page has closed. */
const PAGE_CLOSES_MS = 1000

/**
 * Calls `takeSeat` when the player returns to this page, because the match would go on without a player who has closed
 * the other page. The server rejects the request while the other page is open.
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
