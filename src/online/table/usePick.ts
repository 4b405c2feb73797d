import { useState } from 'react'

/** What the player has picked but not yet confirmed. It holds only for the moment in which it was picked. */
export function usePick<Value>(moment: string) {
  const [pick, setPick] = useState<Value | null>(null)
  const [pickedIn, setPickedIn] = useState(moment)
  if (pickedIn !== moment) {
    setPickedIn(moment)
    setPick(null)
  }
  return [pick, setPick] as const
}
