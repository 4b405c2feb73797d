import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel } from '../../shell/backend/liveChannel'

const REQUEST_CHANGES = { event: '*', schema: 'public', table: 'friend_requests' } as const

/**
 * Runs the callback whenever one of the player's friend requests or friendships changes. Also calls it after each
 * reconnection, because changes may have been missed. Returns a function that unsubscribes.
 */
export function subscribeToFriendRequests(userId: string, onChange: () => void, client?: ChannelClient): () => void {
  return subscribeToChannel(() => client ?? getBackendClient(), {
    name: `friend-requests:${userId.slice(0, 8)}`,
    listen: (channel) => channel.on('postgres_changes', REQUEST_CHANGES, onChange),
    onJoined: onChange,
  })
}
