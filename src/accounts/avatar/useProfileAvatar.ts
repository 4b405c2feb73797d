import { useEffect } from 'react'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { useStore } from '../../shell/hooks/store'
import { onSignOut } from '../session/authStore'
import { useIdentity } from '../session/playerIdentity'
import { loadProfileAvatar, retryAvatar } from './loadProfileAvatar'
import { subscribeProfileAvatarChannel } from './profileAvatarChannel'
import { type ProfileAvatarState, profileAvatarStore, resetProfileAvatar } from './profileAvatarStore'

onSignOut(resetProfileAvatar)

/**
 * Returns the signed-in player's photo and keeps it up to date. Pass null for guests, who have no photo. Until the
 * session is confirmed, the photo cannot be loaded, and the photo of the sign-in provider is shown instead.
 */
export function useProfileAvatar(authUserId: string | null, fallbackUrl: string | null = null): ProfileAvatarState {
  const isSessionOpen = useIdentity().kind !== 'unknown'
  useEffect(() => {
    if (!isSessionOpen) return
    void loadProfileAvatar(authUserId, { fallbackUrl })
    subscribeProfileAvatarChannel(authUserId)
  }, [authUserId, fallbackUrl, isSessionOpen])
  const photo = useStore(profileAvatarStore)
  useRetryOnReconnect(photo.hasNoResponse === true, retryAvatar)
  return isSessionOpen || photo.avatarUrl ? photo : { ...photo, avatarUrl: fallbackUrl }
}
