import { useEffect, useSyncExternalStore } from 'react'
import { progressionActions } from './progressionActions'
import { loadProgressionState, subscribeToProgression } from './progressionRecord'
import { useTodayIso } from './useTodayIso'

/** Returns the player's progress on this device, with all actions that change it. */
export function useLocalProgression() {
  const state = useSyncExternalStore(subscribeToProgression, loadProgressionState)
  const todayIso = useTodayIso()
  useEffect(progressionActions.refresh, [])
  return { ...progressionActions, state, todayIso }
}
