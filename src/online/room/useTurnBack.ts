import { useEffect, useState } from 'react'

/** For the server to hear that the other page has closed. */
const PAGE_CLOSES_MS = 1000

/**
 * Whoever closes the other page has this one before them, and a match that would go on without them: so `takeSeat` is
 * called when the player turns to this page. The server refuses while the other one is still open.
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
