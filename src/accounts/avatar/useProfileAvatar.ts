import { useEffect, useSyncExternalStore } from 'react'
import { useAskAgain } from '../../shell/backend/useAskAgain'
import { onSignOut } from '../session/useAuth'
import { useWhoPlays } from '../session/whoPlays'
import { askForAvatarAgain, loadProfileAvatar } from './loadProfileAvatar'
import { subscribeProfileAvatarChannel } from './profileAvatarChannel'
import { type ProfileAvatarState, profileAvatarStore, resetProfileAvatar } from './profileAvatarStore'

onSignOut(resetProfileAvatar)

/**
 * Returns the signed-in player's photo and keeps it up to date. Pass null for guests, who have no photo. Until the
 * session is confirmed, the photo cannot be loaded, and the photo of the sign-in provider is shown instead.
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
