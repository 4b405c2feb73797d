import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, followChannel } from '../../shell/backend/liveChannel'

const CHANGES = { event: '*', schema: 'public', table: 'friend_requests' } as const

/**
 * Calls back whenever a request or friendship of the player has changed on either side, and after every gap in the
 * connection, in which changes may have gone unheard.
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
