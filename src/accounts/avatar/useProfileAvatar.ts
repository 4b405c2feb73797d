import { useEffect, useSyncExternalStore } from 'react'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import { onSignOut } from '../session/useAuth'
import { useWhoPlays } from '../session/whoPlays'
import { askForAvatarAgain, loadProfileAvatar } from './loadProfileAvatar'
import { subscribeProfileAvatarChannel } from './profileAvatarChannel'
import { type ProfileAvatarState, profileAvatarStore, resetProfileAvatar } from './profileAvatarStore'

onSignOut(resetProfileAvatar)

/**
 * The signed-in player's photo, kept fresh. Pass null when nobody is signed in: a guest's id has no photo to read. Until
 * the session is confirmed nobody can be asked, and the provider's photo stands in.
 */
export function useProfileAvatar(authUserId: string | null, fallbackUrl: string | null = null): ProfileAvatarState {
  const isSessionOpen = useWhoPlays().kind !== 'unknown'
  useEffect(() => {
    if (!isSessionOpen) return
    void loadProfileAvatar(authUserId, { fallbackUrl })
    subscribeProfileAvatarChannel(authUserId)
  }, [authUserId, fallbackUrl, isSessionOpen])
  const photo = useSyncExternalStore(profileAvatarStore.subscribe, profileAvatarStore.read, profileAvatarStore.read)
  useAskAgain(photo.isUnanswered === true, askForAvatarAgain)
  return isSessionOpen || photo.avatarUrl ? photo : { ...photo, avatarUrl: fallbackUrl }
}
