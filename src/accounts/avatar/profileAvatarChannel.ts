import { getBackendClient } from '../../shell/backend/backend'
import { followChannel } from '../../shell/backend/liveChannel'
import { reloadProfileAvatar } from './loadProfileAvatar'

/** The open subscription, which all components share. */
let followed: { authUserId: string; stop: () => void } | undefined

/** Subscribes to changes of the player's photo. Null closes the channel. */
export function subscribeProfileAvatarChannel(authUserId: string | null): void {
  if (followed?.authUserId === authUserId) return
  followed?.stop()
  followed = undefined
  if (!authUserId?.trim()) return
  const wish = {
    event: 'UPDATE',
    schema: 'public',
    table: 'profiles',
    filter: `auth_user_id=eq.${authUserId}`,
  } as const
  const own = {
    authUserId,
    stop: followChannel(getBackendClient, `profile-avatars:${authUserId.slice(0, 8)}`, {}, (channel) => {
      channel
        .on('postgres_changes', wish, ({ new: row }) => {
          if (followed === own && row.auth_user_id === authUserId) void reloadProfileAvatar(authUserId)
        })
        .subscribe()
    }),
  }
  followed = own
}
