import { useSyncExternalStore } from 'react'
import { avatarPicture, profileFrame } from '../catalogues/avatarsAndFrames'
import { loadProgressionState, subscribeToProgression } from './progressionRecord'

/** What the player has put on, for the table and the profile. */
export function useWornLook() {
  const { selectedTableSkin, selectedAvatar, selectedProfileFrame } = useSyncExternalStore(
    subscribeToProgression,
    loadProgressionState,
  )
  return {
    skinId: selectedTableSkin,
    avatarUrl: avatarPicture(selectedAvatar),
    frame: profileFrame(selectedProfileFrame),
  }
}
