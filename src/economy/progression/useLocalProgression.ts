import { useEffect, useSyncExternalStore } from 'react'
import { progressionActions } from './progressionActions'
import { loadProgressionState, subscribeToProgression } from './progressionRecord'
import { useTodayIso } from './useTodayIso'

/** The player's progress on this device and all that can be done with it; follows other screens and tabs. */
export function useLocalProgression() {
  const state = useSyncExternalStore(subscribeToProgression, loadProgressionState)
  const todayIso = useTodayIso()
  useEffect(progressionActions.refresh, [])
  return { ...progressionActions, state, todayIso }
}
