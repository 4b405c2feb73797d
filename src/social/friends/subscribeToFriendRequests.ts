import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel } from '../../shell/backend/liveChannel'

// Without a filter, the backend would check each change of any player's requests for every open page.
const changesWhere = (column: 'from_user_id' | 'to_user_id', userId: string) =>
  ({ event: '*', schema: 'public', table: 'friend_requests', filter: `${column}=eq.${userId}` }) as const

/**
 * Runs the callback whenever one of the player's friend requests or friendships changes. Also calls it after each
 * reconnection, because changes may have been missed. Returns a function that unsubscribes.
 */
export function subscribeToFriendRequests(userId: string, onChange: () => void, client?: ChannelClient): () => void {
  return subscribeToChannel(() => client ?? getBackendClient(), {
    name: `friend-requests:${userId.slice(0, 8)}`,
    listen: (channel) =>
      channel
        .on('postgres_changes', changesWhere('from_user_id', userId), onChange)
        .on('postgres_changes', changesWhere('to_user_id', userId), onChange),
    onJoined: onChange,
  })
}
