import type { FriendEntry } from './friendsService'

/** Sorts friends by name, with all online friends before the others. */
export const sortFriends = (
  friends: readonly FriendEntry[],
  onlineFriends: { has: (userId: string) => boolean },
): FriendEntry[] =>
  [...friends].sort(
    (a, b) =>
      Number(onlineFriends.has(b.otherUserId)) - Number(onlineFriends.has(a.otherUserId)) ||
      a.otherDisplayName.localeCompare(b.otherDisplayName, undefined, { numeric: true }),
  )
