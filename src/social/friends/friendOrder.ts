import type { FriendEntry } from './friendsService'

/** Sorts friends who are online first, then by name. */
export const inFriendOrder = (
  friends: readonly FriendEntry[],
  present: { has: (userId: string) => boolean },
): FriendEntry[] =>
  friends.toSorted(
    (a, b) =>
      Number(present.has(b.otherUserId)) - Number(present.has(a.otherUserId)) ||
      a.otherDisplayName.localeCompare(b.otherDisplayName, undefined, { numeric: true }),
  )
