import { avatarPicture, profileFrame } from '../catalogues/avatarsAndFrames'
import { useProgressionState } from './progressionRecord'

/** Returns the equipped table skin, avatar and profile frame. */
export function useEquippedCosmetics() {
  const { selectedTableSkin, selectedAvatar, selectedProfileFrame } = useProgressionState()
  return {
    skinId: selectedTableSkin,
    avatarUrl: avatarPicture(selectedAvatar),
    frame: profileFrame(selectedProfileFrame),
  }
}
