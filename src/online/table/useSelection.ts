import { useState } from 'react'

/**
 * Returns a selection that the player has not confirmed yet, and its setter. The selection is reset when `resetKey`
 * changes, for example with the next turn.
 */
export function useSelection<Value>(resetKey: string) {
  const [pick, setPick] = useState<Value | null>(null)
  const [selectionKey, setSelectionKey] = useState(resetKey)
  if (selectionKey !== resetKey) {
    setSelectionKey(resetKey)
    setPick(null)
  }
  return [pick, setPick] as const
}
