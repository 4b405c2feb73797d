import { useEffect, useRef, useState } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

const REVEAL_MS = 3000

/** Whether the table pauses for a trump that has just been turned up. A page that comes back later missed that moment. */
export function useRevealPause({ trumpRevealed = false, trumpRevealPauseUntilMs }: RoomPublicSnapshot): boolean {
  const [isPausing, setPausing] = useState(false)
  const sawItHidden = useRef(false)
  const endsAtMs = useRef(trumpRevealPauseUntilMs)
  endsAtMs.current = trumpRevealPauseUntilMs
  useEffect(() => {
    if (!trumpRevealed) {
      sawItHidden.current = true
      return
    }
    const untold = sawItHidden.current ? REVEAL_MS : 0
    const pauseMs = endsAtMs.current === undefined ? untold : endsAtMs.current - Date.now()
    if (pauseMs <= 0) return
    setPausing(true)
    const timer = setTimeout(() => setPausing(false), pauseMs)
    return () => {
      clearTimeout(timer)
      setPausing(false)
    }
  }, [trumpRevealed])
  return isPausing
}
