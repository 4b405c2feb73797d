// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { FRIENDS_UNAVAILABLE_TEXT, FriendsError } from './friendsErrors'
import { useFriendLists } from './useFriendLists'

/**
 * Mock factories run before the imports, so the state they share must be hoisted, too.
 */
const server = vi.hoisted(() => ({ outgoing: [] as { toUserId: string }[] }))
vi.mock('./friendsService', () => ({
  listFriends: async () => [],
  listIncomingRequests: async () => [],
  // Returns a copy, so that a later push cannot change a list that the hook already holds.
  listOutgoingRequests: async () => [...server.outgoing],
}))
vi.mock('./subscribeToFriendRequests', () => ({ subscribeToFriendRequests: () => () => {} }))

test('a request that arrived although its response was lost is listed, and no error is shown', async () => {
  const { result } = renderHook(() => useFriendLists('ann'))
  const send = (arrives: boolean) =>
    act(() =>
      result.current.runAction(
        'send',
        async () => {
          // The request is stored before the error is thrown, just as when only the response is
          // lost.
          if (arrives) server.outgoing.push({ toUserId: 'bob' })
          throw new FriendsError('send_failed', FRIENDS_UNAVAILABLE_TEXT)
        },
        ({ outgoing }) => outgoing.length > 0,
      ),
    )
  await send(false)
  expect(result.current).toMatchObject({ error: FRIENDS_UNAVAILABLE_TEXT, outgoing: [] })
  // The reload after the error now finds 'bob', so `isDone` returns true and `fail` is not called.
  // The reloaded lists also replace the error of the first attempt.
  await send(true)
  expect(result.current).toMatchObject({ error: null, outgoing: [{ toUserId: 'bob' }] })
  expect(result.current.isBusy('send')).toBe(false)
})
