import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, followChannel } from '../../shell/backend/liveChannel'

const CHANGES = { event: '*', schema: 'public', table: 'friend_requests' } as const

/**
 * Runs the callback whenever one of the player's friend requests or friendships changes. Also calls it after each
 * reconnection, because changes may have been missed. Returns a function that unsubscribes.
 */
export function followFriendRequests(userId: string, onNews: () => void, client?: ChannelClient): () => void {
  return followChannel(
    () => client ?? getBackendClient(),
    `friend-requests:${userId.slice(0, 8)}`,
    {},
    (channel) => {
      channel.on('postgres_changes', CHANGES, onNews).subscribe((status) => {
        if (status === 'SUBSCRIBED') onNews()
      })
    },
  )
}
