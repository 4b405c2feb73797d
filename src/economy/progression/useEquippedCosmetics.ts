import { useSyncExternalStore } from 'react'
import { avatarPicture, profileFrame } from '../catalogues/avatarsAndFrames'
import { loadProgressionState, subscribeToProgression } from './progressionRecord'

/** Returns the equipped table skin, avatar and profile frame. */
export function useEquippedCosmetics() {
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
