import { useEffect, useRef, useState } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'

const REVEAL_MS = 3000

/**
 * True while the table pauses to show the trump card that was just revealed. Pages that are opened after the reveal do
 * not pause.
 */
export function useRevealPause({ trumpRevealed = false, trumpRevealPauseUntilMs }: RoomPublicSnapshot): boolean {
  const [isPausing, setPausing] = useState(false)
  const wasHidden = useRef(false)
  const endsAtMs = useRef(trumpRevealPauseUntilMs)
  endsAtMs.current = trumpRevealPauseUntilMs
  useEffect(() => {
    if (!trumpRevealed) {
      wasHidden.current = true
      return
    }
    const defaultPauseMs = wasHidden.current ? REVEAL_MS : 0
    const pauseMs = endsAtMs.current === undefined ? defaultPauseMs : endsAtMs.current - Date.now()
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
