/*
 * Runs invites between two befriended players against a test backend and checks which failure the
 * host is shown. The mocked backend module hands out `shared.client`, so replacing that object
 * breaks one step at a time: the session, the friendship query, the request or only its reply. The
 * steps build on each other, because the friendship and Bob's subscription made early on are
 * needed by the later ones.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import type { AuthUser } from '../../accounts/session/authUser'
import { failedInvite, inviteFriend } from './inviteFriend'
import { subscribeTableInvites } from './tableInviteChannel'

/**
 * Hoisted because `vi.mock` runs before the imports. The getters read the property at each call,
 * so a client assigned in mid-test takes effect at once.
 */
const shared = vi.hoisted(() => ({ client: {} as object }))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  getBackendClient: () => shared.client,
  backendOrUndefined: () => shared.client,
}))

const { backend, ann, bob } = await startWithTwoPlayers()
const table = { code: 'ABC123', roomId: 'ABC123' }
const host = { account: { id: ann.id } as AuthUser, displayName: 'Ann' }

const from = (name: string) => ann.client.from(name)
const rpc = (name: string, args?: object) => ann.client.rpc(name, args)
const fail = () => Promise.reject(new TypeError('Failed to fetch'))

async function invite(friendId = bob.id, player: Parameters<typeof inviteFriend>[0] = host) {
  await inviteFriend(player, friendId, table)
  // A successful invite writes null to the store, which reads as 'sent' here.
  return failedInvite.read()?.failure ?? 'sent'
}

beforeEach(() => {
  shared.client = { from, rpc }
})

it('reports why a friend was not invited, and sends a new invite if the host tries again', async () => {
  expect(await invite()).toBe('not-friends')
  await from('friend_requests').insert({ from_user_id: ann.id, to_user_id: bob.id, status: 'pending' })
  await bob.client.from('friend_requests').update({ status: 'accepted' }).eq('from_user_id', ann.id)
  const onInvite = vi.fn()
  const stop = subscribeTableInvites({ userId: bob.id, onInvite, onResponse: vi.fn() }, bob.client)
  // Bob must have joined the channel before the first invite, or he could miss it.
  await vi.waitFor(() => expect(bob.client.getChannels()[0]?.state).toBe('joined'))

  expect(await invite(bob.id, { ...host, account: null })).toBe('signed-out')
  shared.client = backend.newClient()
  expect(await invite()).toBe('signed-out')
  // The friendship query fails here, before any invite is requested, so the result is certain:
  // 'not-sent'.
  shared.client = { from: () => ({ select: () => ({ eq: () => ({ or: () => ({ limit: fail }) }) }) }), rpc }
  expect(await invite()).toBe('not-sent')
  shared.client = { from, rpc: fail }
  expect(await invite()).toBe('unconfirmed')
  expect(onInvite).not.toHaveBeenCalled()

  // The request reaches the backend and only the reply is lost. The host sees the same failure as
  // before, yet Bob receives the invite.
  shared.client = { from, rpc: async (name: string, args?: object) => rpc(name, args).then(fail) }
  expect(await invite()).toBe('unconfirmed')
  await vi.waitFor(() => expect(onInvite).toHaveBeenCalled())
  shared.client = { from, rpc }
  await failedInvite.read()?.tryAgain()
  expect(failedInvite.read()).toBeNull()
  await vi.waitFor(() => expect(onInvite.mock.calls.length).toBeGreaterThan(2))
  // The first request was repeated once, because its reply was lost. The friend may have declined it.
  expect(new Set(onInvite.mock.calls.map(([{ inviteId }]) => inviteId)).size).toBe(2)

  // Only the ends are checked: the first invite still passes, and the limit has been reached by
  // the tenth.
  const results = []
  for (let n = 0; n < 10; n += 1) results.push(await invite())
  expect([results[0], results.at(-1)]).toEqual(['sent', 'rate-limited'])
  stop()
})
