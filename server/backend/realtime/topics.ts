/*
 * Maps a channel name and the caller's role to fixed rights; a name that matches no case is
 * refused.
 */
import type { Caller } from '../openDatabase'

export type TopicRights = { maySend: boolean; mayReceive: boolean; hasPresence: boolean }

const PREFIX = 'realtime:'
const INVITES = 'v304-inv-'
const ROW_CHANGES_ONLY: TopicRights = { maySend: false, mayReceive: false, hasPresence: false }

/** Returns the rights of a caller on a channel, or `undefined` if the caller may not join. */
export function topicRights(topic: string, caller: Caller): TopicRights | undefined {
  const name = topic.startsWith(PREFIX) ? topic.slice(PREFIX.length) : ''
  if (name === 'tournament-cups' || name.startsWith('tournament-live-')) return ROW_CHANGES_ONLY
  // The tournament names above are open to every role, so this check has to come after them.
  if (caller.role !== 'authenticated') return undefined
  if (name.startsWith('profile-avatars:') || name.startsWith('friend-requests:')) return ROW_CHANGES_ONLY
  if (name === 'velmora-presence-v1') return { maySend: false, mayReceive: false, hasPresence: true }
  // User `abc` may send to `v304-inv-xyz`, but receives only on `v304-inv-abc`.
  if (name.startsWith(INVITES))
    return { maySend: true, mayReceive: name === `${INVITES}${caller.userId}`, hasPresence: false }
  return undefined
}
