import { useCallback, useEffect, useRef, useState } from 'react'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { friendsPageErrorText } from './friendsErrors'
import {
  type FriendEntry,
  type IncomingFriendRequest,
  listFriends,
  listIncomingRequests,
  listOutgoingRequests,
  type OutgoingFriendRequest,
} from './friendsService'
import { subscribeToFriendRequests } from './subscribeToFriendRequests'

export type FriendsPageData = {
  friends: readonly FriendEntry[]
  incoming: readonly IncomingFriendRequest[]
  outgoing: readonly OutgoingFriendRequest[]
  /** True once the lists are loaded. Before that they are empty. */
  loaded: boolean
  error: string | null
}

const EMPTY_LISTS: FriendsPageData = { friends: [], incoming: [], outgoing: [], loaded: false, error: null }

/** Returns the loaded lists, or null after an error. */
type LoadLists = () => Promise<FriendsPageData | null>

/**
 * Returns a version of `loadLists` that never runs twice at the same time. All calls made during a run share one new
 * run, which starts afterwards.
 */
function shareNextCall(loadLists: LoadLists): LoadLists {
  let runningCall: Promise<unknown> = Promise.resolve()
  let next: ReturnType<LoadLists> | null = null
  return () => {
    next ??= runningCall.then(() => {
      next = null
      const lists = loadLists()
      runningCall = lists
      return lists
    })
    return next
  }
}

/**
 * Loads the player's friends and friend requests, and reloads them whenever the player or another player changes them.
 * For signed-out visitors the lists are empty.
 */
export function useFriendLists(userId: string | null) {
  const [data, setData] = useState(EMPTY_LISTS)
  const [busyKeys, setBusyKeys] = useState<ReadonlySet<string>>(new Set())
  const loadListsRef = useRef<LoadLists | null>(null)
  const fail = useCallback((thrown: unknown) => {
    setData((data) => ({ ...data, error: friendsPageErrorText(thrown) }))
  }, [])

  /** Reloads the lists. Resolves once they contain all changes made before the call. */
  const load = useCallback(async () => {
    setData((data) => (data.error ? { ...data, error: null } : data))
    await loadListsRef.current?.()
  }, [])
  useRetryOnReconnect(data.error !== null && !data.loaded, load)

  useEffect(() => {
    if (!userId) return
    let isOver = false
    const reloadLists = shareNextCall(async () => {
      try {
        const [friends, incoming, outgoing] = await Promise.all([
          listFriends(),
          listIncomingRequests(),
          listOutgoingRequests(),
        ])
        const lists = { friends, incoming, outgoing, loaded: true, error: null }
        if (!isOver) setData(lists)
        return lists
      } catch (thrown) {
        if (!isOver) fail(thrown)
        return null
      }
    })
    loadListsRef.current = reloadLists
    void reloadLists()
    const stop = subscribeToFriendRequests(userId, () => void reloadLists())
    return () => {
      isOver = true
      loadListsRef.current = null
      stop()
      setData(EMPTY_LISTS)
    }
  }, [userId, fail])

  /**
   * Runs an action for one row and disables its button meanwhile. `isDone` returns whether the lists contain the result
   * of the action, which may have succeeded although its response was lost.
   */
  async function runAction(
    key: string,
    operation: () => Promise<unknown>,
    isDone: (lists: FriendsPageData) => boolean,
  ) {
    setBusyKeys((keys) => new Set(keys).add(key))
    try {
      await operation()
      await load()
    } catch (thrown) {
      const lists = await loadListsRef.current?.()
      if (!lists || !isDone(lists)) fail(thrown)
    }
    setBusyKeys((keys) => new Set([...keys].filter((busyKey) => busyKey !== key)))
  }

  return { ...data, load, fail, runAction, isBusy: (key: string) => busyKeys.has(key) }
}

/** Returns whether a friend request, or the friendship that began with it, is in none of the lists. */
export const isGone =
  (requestId: string) =>
  ({ friends, incoming, outgoing }: FriendsPageData): boolean =>
    ![...friends, ...incoming, ...outgoing].some((entry) => entry.requestId === requestId)

export type FriendLists = ReturnType<typeof useFriendLists>
