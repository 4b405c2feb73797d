/*
 * Tests the friends service against a backend with real player accounts, and the error texts
 * without one. Most service tests share the players Ann and Bob, so the order matters: the first
 * two tests end the friendship they create, and the searches for Ann's name must run before the
 * test that renames both players. Each call passes a player's client explicitly, which decides who
 * is acting.
 */
import { expect, test, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import { readFriendship } from '../../online/invites/readFriendship'
import { fetchSenderProfile } from '../../online/invites/senderProfile'
import { appInviteText } from '../../shell/sharing/appInvites'
import { FRIENDS_UNAVAILABLE_TEXT, friendsErrorMessage, friendsPageErrorText, REQUEST_GONE_TEXT } from './friendsErrors'
import { friendsInviteHandle } from './friendsInviteHandle'
import {
  acceptFriendRequest,
  cancelFriendRequest,
  declineFriendRequest,
  listFriends,
  listIncomingRequests,
  listOutgoingRequests,
  searchPlayers,
  sendFriendRequest,
  unfriend,
} from './friendsService'
import { subscribeToFriendRequests } from './subscribeToFriendRequests'

const { backend, ann, bob } = await startWithTwoPlayers()
type Player = typeof ann

/**
 * Reads the list through the player's own client, so each side of a friendship is checked
 * separately.
 */
const friendsOf = async ({ client }: Player) => (await listFriends(client)).map((friend) => friend.otherDisplayName)

test('a request can be sent, cancelled, accepted and ended; both players see each change', async () => {
  const onBobsRequests = vi.fn()
  const stop = subscribeToFriendRequests(bob.id, onBobsRequests, bob.client)
  // The callback is called once before anything has changed. Waiting for this call keeps it from
  // being mistaken for news about the first request.
  await vi.waitFor(() => expect(onBobsRequests).toHaveBeenCalled())
  const expectBobNotified = async (runAction: () => Promise<unknown>) => {
    // Without clearing, a call from an earlier step would satisfy the wait below.
    onBobsRequests.mockClear()
    await runAction()
    await vi.waitFor(() => expect(onBobsRequests).toHaveBeenCalled())
  }

  await expectBobNotified(() => sendFriendRequest(bob.id, ann.client))
  // The second insertion fails as a duplicate, and Bob has no pending request that could be
  // accepted instead.
  await expect(sendFriendRequest(bob.id, ann.client)).rejects.toMatchObject({ code: 'already_pending' })
  const [sent] = await listOutgoingRequests(ann.client)
  const [received] = await listIncomingRequests(bob.client)
  expect(sent).toMatchObject({ toUserId: bob.id, toDisplayName: 'Bob', toAvatarUrl: null })
  expect(received).toMatchObject({ requestId: sent?.requestId, fromUserId: ann.id, fromDisplayName: 'Ann' })

  await expectBobNotified(() => cancelFriendRequest(sent?.requestId ?? '', ann.client))
  // The update only matches a pending row. After the cancellation it matches none, which becomes
  // the text about a closed request.
  await expect(acceptFriendRequest(sent?.requestId ?? '', bob.client)).rejects.toMatchObject({
    code: 'accept_failed',
    message: REQUEST_GONE_TEXT,
  })

  await sendFriendRequest(bob.id, ann.client)
  await expectBobNotified(async () => {
    // Bob's call finds Ann's pending request and accepts it, so no second row is inserted.
    const result = await sendFriendRequest(ann.id, bob.client)
    expect(result.status, 'whoever was asked accepts by asking back').toBe('accepted')
  })
  expect([await friendsOf(ann), await friendsOf(bob)]).toEqual([['Bob'], ['Ann']])
  const stranger = await backend.newPlayer('stranger')
  const isFriend = { ok: true, value: true }
  const isStranger = { ok: true, value: false }
  expect(await readFriendship(ann.id, bob.client)).toEqual(isFriend)
  expect(await readFriendship(ann.id, stranger.client)).toEqual(isStranger)
  expect(await fetchSenderProfile(ann.id, bob.client)).toEqual({ name: 'Ann', photo: null })
  // If the query fails, a friend must not be treated as a stranger.
  vi.spyOn(bob.client, 'from').mockReturnValueOnce(ann.client.from('no_such_table'))
  // The mocked query is used up by this call, so the next calls on Bob's client reach the real
  // table again.
  expect(await readFriendship(ann.id, bob.client)).toEqual(isFriend)
  // An accepted request also blocks a new one in the opposite direction. The search for a pending
  // request skips it, and the insertion then fails as a duplicate.
  await expect(sendFriendRequest(ann.id, bob.client)).rejects.toMatchObject({ code: 'already_pending' })

  const [friendship] = await listFriends(bob.client)
  // Both players see the same row, so Ann can end the friendship with the id that Bob has read.
  await expectBobNotified(() => unfriend(friendship?.requestId ?? '', ann.client))
  expect([await friendsOf(ann), await friendsOf(bob)]).toEqual([[], []])
  expect(await readFriendship(ann.id, bob.client)).toEqual(isStranger)
  stop()
})

test('two players who send each other a request at the same time become friends', async () => {
  // Both calls may find no request from the other player and insert their own. The one whose
  // insertion fails looks again and accepts the other's request.
  await Promise.all([sendFriendRequest(bob.id, ann.client), sendFriendRequest(ann.id, bob.client)])
  const [friendship] = await listFriends(bob.client)
  expect(friendship?.otherUserId).toBe(ann.id)
  // Leaves Ann and Bob without a friendship for the tests that follow.
  await unfriend(friendship?.requestId ?? '', bob.client)
})

test('after declining a request, a player gets no new one on the same day, but can send one', async () => {
  const cem = await backend.newPlayer('cem')
  const { id } = await sendFriendRequest(cem.id, ann.client)
  await declineFriendRequest(id, cem.client)
  expect(await listIncomingRequests(cem.client)).toEqual([])
  // This sentence comes from the backend. It is passed on because it starts with a capital letter,
  // ends with a full stop and names no constraint.
  await expect(sendFriendRequest(cem.id, ann.client)).rejects.toMatchObject({
    code: 'send_failed',
    message: 'This player has declined your request. Please wait a day.',
  })
  // The refusal applies to one direction only, so the player who declined can still ask.
  expect((await sendFriendRequest(ann.id, cem.client)).status).toBe('pending')
})

test('a search matches the exact text, excludes the searcher, and needs two letters', async () => {
  // The names contain characters with a special meaning in `LIKE` patterns or PostgREST filters.
  // Read as a wildcard, `a_b` would also match `axb`, and `50%` would also match `50 Cem`.
  const names = ['50% Cem', '50 Cem', 'a_b', 'axb', 'Star*Fish', 'Star Fish', 'Back\\slash']
  for (const [index, name] of names.entries()) {
    const player = await backend.newPlayer(`player${index}`)
    await player.client.from('profiles').update({ display_name: name }).eq('auth_user_id', player.id)
  }
  const searchNames = async (text: string) =>
    (await searchPlayers(text, ann.client)).map((player) => player.displayName)
  expect(await searchNames(' 50% ')).toEqual(['50% Cem'])
  expect(await searchNames('A_B')).toEqual(['a_b'])
  expect(await searchNames('star*f')).toEqual(['Star*Fish'])
  expect(await searchNames('k\\s')).toEqual(['Back\\slash'])
  // Ann is the searcher here, so her own name gives no result.
  expect(await searchNames('ann')).toEqual([])
  // One letter is too short once the spaces are gone. The search returns before the session check,
  // so even a client without an account gets an empty list instead of an error.
  expect(await searchPlayers(' a ', backend.newClient())).toEqual([])
})

test('a player with exactly the searched name is found among many whose names contain it', async () => {
  // With Ann, 26 names contain the searched text, one more than a search returns. Ann is only sure
  // to be included if exact matches come before the limit is applied.
  const joannas = Array.from({ length: 25 }, (_, index) => backend.newPlayer(`joanna${index}`))
  for (const { client, id } of await Promise.all(joannas))
    await client.from('profiles').update({ display_name: 'Joanna' }).eq('auth_user_id', id)
  const found = await searchPlayers('ann', bob.client)
  expect([found.length, found[0]?.displayName]).toEqual([25, 'Ann'])
})

test('a name is found in both encodings of its letters', async () => {
  const { client, id } = await backend.newPlayer('joy')
  // Unicode treats U+09DF and the pair U+09AF, U+09BC as equivalent, but as plain strings they
  // differ. The loop stores one form and searches for the other, then swaps them.
  const encodings = ['\u099c\u09df', '\u099c\u09af\u09bc']
  for (const [storedName, searchedName] of [encodings, encodings.toReversed()]) {
    await client.from('profiles').update({ display_name: storedName }).eq('auth_user_id', id)
    expect(await searchPlayers(String(searchedName), ann.client)).toMatchObject([{ authUserId: id }])
  }
})

test('friends with a common name find each other by an invitation', async () => {
  // With the same name for both, the name alone no longer tells them apart.
  for (const { client, id } of [ann, bob])
    await client.from('profiles').update({ display_name: 'Kamal' }).eq('auth_user_id', id)
  const { data } = await bob.client.rpc('get_referral_stats_v1')
  const code: string = data[0].referral_code
  const invitation = appInviteText('Kamal', undefined, code)
  // The whole invitation is looked up by the code in its link only. The bare code is looked up
  // both as a code and as a name, and its lower case must not matter.
  for (const text of [invitation, code.toLowerCase()])
    expect(await searchPlayers(text, ann.client)).toMatchObject([{ authUserId: bob.id, displayName: 'Kamal' }])
  // Bob's own invitation does not lead him to himself.
  expect(await searchPlayers(invitation, bob.client)).toEqual([])
})

test('searching the name from an invitation finds the player', async () => {
  const user_metadata = { full_name: 'Gita Perera', interim_name: 'Guest 0042' }
  const user = { id: 'gita', email: 'gp_77@example.com', user_metadata }
  expect(friendsInviteHandle(user)).toBe('Guest 0042')
  // A chosen name takes precedence over the interim one, and the full name is used in neither
  // case.
  expect(friendsInviteHandle({ ...user, user_metadata: { ...user_metadata, chosen_name: 'Gita' } })).toBe('Gita')
  expect(friendsInviteHandle(null)).toBe('')
})

test('friend requests need an account, and cannot be sent to oneself', async () => {
  const visitor = backend.newClient()
  const refusal = { code: 'not_authenticated', message: 'Sign in to manage friends' }
  await expect(listFriends(visitor)).rejects.toMatchObject(refusal)
  await expect(searchPlayers('bob', visitor)).rejects.toMatchObject(refusal)
  // The ids are compared before any request is read or inserted.
  await expect(sendFriendRequest(ann.id, ann.client)).rejects.toMatchObject({ code: 'self_friend' })
})

// Status 0 is below 500, so the second case is recognized by the name of the error alone. Only the
// 403 asks the player to sign in again.
test.each([
  [{ name: 'AuthApiError', status: 500 }, 'list_friends_failed'],
  [{ name: 'AuthRetryableFetchError', status: 0 }, 'list_friends_failed'],
  [{ name: 'AuthApiError', status: 403 }, 'not_authenticated'],
])('a failed session check is not reported as an expired session: %j', async (error, code) => {
  const getSession = async () => ({ data: { session: { access_token: 'kept' } }, error: null })
  const getUser = async () => ({ data: { user: null }, error })
  // The stub needs nothing but `auth`, because `listFriends` rejects before its first query.
  const client = { auth: { getSession, getUser } } as unknown as Parameters<typeof listFriends>[0]
  await expect(listFriends(client)).rejects.toMatchObject({ code })
})

// The first two cases share a code, but the patterns are tested on the message before the code is
// looked up, so naming the table changes the text. Code 23514 is checked even earlier, which is
// why its message may name the table.
test.each([
  [{ code: '42501', message: 'not allowed' }, "You don't have permission to do that."],
  [{ code: '42501', message: 'permission denied for table friend_requests' }, FRIENDS_UNAVAILABLE_TEXT],
  [{ code: 'PGRST301', message: 'JWT expired' }, 'Sign in to manage friends.'],
  [{ code: 'PGRST303', message: 'JWT expired' }, 'Sign in to manage friends.'],
  [{ code: '23514', message: null }, "That action isn't allowed."],
  [
    { code: '23514', message: 'new row for relation "friend_requests" violates check constraint "not_to_oneself"' },
    "That action isn't allowed.",
  ],
  [{ code: '42P01' }, FRIENDS_UNAVAILABLE_TEXT],
  [{ code: 'XX000', message: 'division by zero' }, 'fallback'],
  [null, 'fallback'],
])('the error %j is shown as %j', (error, text) => {
  expect(friendsErrorMessage(error, 'fallback')).toBe(text)
})

test('every thrown value gives a readable error text', () => {
  // The patterns apply to any thrown object with a message, not only to a `FriendsError`.
  expect(friendsPageErrorText(new Error('relation "x" does not exist'))).toBe(FRIENDS_UNAVAILABLE_TEXT)
  expect(friendsPageErrorText(undefined)).toBe('Something went wrong. Please try again.')
})
