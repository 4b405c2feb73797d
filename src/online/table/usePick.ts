import { useState } from 'react'

/**
 * A selection that the player has not confirmed yet. It is reset when `moment` changes, for example with the next turn.
 */
export function usePick<Value>(moment: string) {
  const [pick, setPick] = useState<Value | null>(null)
  const [pickedIn, setPickedIn] = useState(moment)
  if (pickedIn !== moment) {
    setPickedIn(moment)
    setPick(null)
  }
  return [pick, setPick] as const
}
