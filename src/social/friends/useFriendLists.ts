import { useCallback, useEffect, useRef, useState } from 'react'
import { followFriendRequests } from './followFriendRequests'
import { friendsPageErrorText } from './friendsErrors'
import {
  type FriendEntry,
  type IncomingFriendRequest,
  listFriends,
  listIncomingRequests,
  listOutgoingRequests,
  type OutgoingFriendRequest,
} from './friendsService'

export type FriendsPageData = {
  friends: readonly FriendEntry[]
  incoming: readonly IncomingFriendRequest[]
  outgoing: readonly OutgoingFriendRequest[]
  /** The lists are the player's own; before that they are merely empty. */
  loaded: boolean
  error: string | null
}

const NOTHING: FriendsPageData = { friends: [], incoming: [], outgoing: [], loaded: false, error: null }

/** The player's friends and requests, as both sides change them. Without a player there are none. */
export function useFriendLists(userId: string | null) {
  const [data, setData] = useState(NOTHING)
  const [busyKeys, setBusyKeys] = useState<ReadonlySet<string>>(new Set())
  const newest = useRef(0)
  const fail = useCallback((thrown: unknown) => {
    setData((now) => ({ ...now, error: friendsPageErrorText(thrown) }))
  }, [])

  const load = useCallback(async () => {
    newest.current += 1
    const round = newest.current
    try {
      const [friends, incoming, outgoing] = await Promise.all([
        listFriends(),
        listIncomingRequests(),
        listOutgoingRequests(),
      ])
      if (round === newest.current) setData({ friends, incoming, outgoing, loaded: true, error: null })
    } catch (thrown) {
      if (round === newest.current) fail(thrown)
    }
  }, [fail])

  useEffect(() => {
    if (!userId) return
    void load()
    const stop = followFriendRequests(userId, () => void load())
    return () => {
      stop()
      newest.current += 1
      setData(NOTHING)
    }
  }, [userId, load])

  /** Does one thing to one row, whose button rests meanwhile. */
  async function act(key: string, operation: () => Promise<unknown>) {
    setBusyKeys((now) => new Set(now).add(key))
    try {
      await operation()
      await load()
    } catch (thrown) {
      fail(thrown)
    }
    setBusyKeys((now) => new Set([...now].filter((other) => other !== key)))
  }

  return { ...data, load, fail, act, isBusy: (key: string) => busyKeys.has(key) }
}

export type FriendLists = ReturnType<typeof useFriendLists>
