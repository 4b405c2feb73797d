import { useEffect } from 'react'
import { progressionActions } from './progressionActions'
import { useProgressionState } from './progressionRecord'
import { useTodayIso } from './useTodayIso'

/** Returns the player's progress on this device, with all actions that change it. */
export function useLocalProgression() {
  const state = useProgressionState()
  const todayIso = useTodayIso()
  useEffect(progressionActions.refresh, [])
  return { ...progressionActions, state, todayIso }
}
