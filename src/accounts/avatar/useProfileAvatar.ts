import { useEffect, useSyncExternalStore } from 'react'
import { onSignOut } from '../session/useAuth'
import { loadProfileAvatar } from './loadProfileAvatar'
import { subscribeProfileAvatarChannel } from './profileAvatarChannel'
import { type ProfileAvatarState, profileAvatarStore, resetProfileAvatar } from './profileAvatarStore'

onSignOut(resetProfileAvatar)

/** The signed-in player's photo, kept fresh. Pass null when nobody is signed in: a guest's id has no photo to read. */
export function useProfileAvatar(authUserId: string | null, fallbackUrl: string | null = null): ProfileAvatarState {
  useEffect(() => {
    void loadProfileAvatar(authUserId, { fallbackUrl })
    subscribeProfileAvatarChannel(authUserId)
  }, [authUserId, fallbackUrl])
  return useSyncExternalStore(profileAvatarStore.subscribe, profileAvatarStore.read, profileAvatarStore.read)
}
