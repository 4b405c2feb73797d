/*
 * Keeps at most one live subscription to the profile row of the current player and reloads the
 * photo when that row changes or the channel is joined. A call for another player stops the old
 * subscription before it starts the next.
 */
import { getBackendClient } from '../../shell/backend/backend'
import { subscribeToChannel } from '../../shell/backend/liveChannel'
import { reloadProfileAvatar } from './loadProfileAvatar'

/** The open subscription, which all components share. */
let openChannel: { authUserId: string; stop: () => void } | undefined

/** Subscribes to changes of the player's photo. Null closes the channel. */
export function subscribeProfileAvatarChannel(authUserId: string | null): void {
  if (openChannel?.authUserId === authUserId) return
  openChannel?.stop()
  openChannel = undefined
  if (!authUserId?.trim()) return
  const rowFilter = {
    event: 'UPDATE',
    schema: 'public',
    table: 'profiles',
    filter: `auth_user_id=eq.${authUserId}`,
  } as const
  const reload = () => {
    // Compares the object rather than the player, so late events of a replaced subscription are
    // ignored even if the same player has subscribed again.
    if (openChannel === newChannel) void reloadProfileAvatar(authUserId)
  }
  const newChannel = {
    authUserId,
    stop: subscribeToChannel(getBackendClient, {
      name: `profile-avatars:${authUserId.slice(0, 8)}`,
      listen: (channel) =>
        channel.on('postgres_changes', rowFilter, ({ new: row }) => {
          if (row.auth_user_id === authUserId) reload()
        }),
      onJoined: reload,
    }),
  }
  openChannel = newChannel
}
