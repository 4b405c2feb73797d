/*
 * Exercises both ends of the invite channel against one backend: the send functions called by one
 * player, and the callbacks that subscribeTableInvites runs for another. The tests share the
 * players Ann and Bob and the backend's memory of what they have sent, so their order matters. One
 * test makes Ann send until the backend refuses, and the invites in later tests therefore come
 * from Bob. Each test that waits for a channel stops its subscriptions at the end, because the
 * tests look up a client's channel by its first position.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import type { ProcedureClient } from '../../shell/backend/procedure'
import { sendTableInvite, sendTableInviteResponse, subscribeTableInvites } from './tableInviteChannel'

const { backend, ann, bob } = await startWithTwoPlayers()

// Puts back the real Date.now and rpc after a test that spied on them, even if one of its
// assertions failed.
afterEach(() => vi.restoreAllMocks())

const table = { fromDisplayName: 'Ann', fromAvatarUrl: null, roomCode: 'ABC123', roomId: 'ABC123' }

it('delivers an invite, and its reply to both players, and ignores forged senders', async () => {
  // onOther stands in for every callback that must stay silent: those of the cancelled
  // subscription, and Ann's onInvite.
  const [onInvite, onResponse, onOwnResponse, onOther] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
  // In development, React mounts each page twice, so the first subscription is cancelled at once.
  subscribeTableInvites({ userId: bob.id, onInvite: onOther, onResponse: onOther }, bob.client)()
  const stopBob = subscribeTableInvites({ userId: bob.id, onInvite, onResponse: onOwnResponse }, bob.client)
  const stopAnn = subscribeTableInvites({ userId: ann.id, onInvite: onOther, onResponse }, ann.client)
  // Both channels must be joined before anything is sent. An invite missed while joining is
  // fetched later, but a reply is not, so an early one would be lost.
  await vi.waitFor(() => expect(bob.client.getChannels()[0]?.state).toBe('joined'))
  await vi.waitFor(() => expect(ann.client.getChannels()[0]?.state).toBe('joined'))

  const invite = { ...table, toUserId: bob.id, fromUserId: ann.id }
  // Both sends succeed, because sendTableInvite checks only that the ids are present and differ.
  // The backend stamps Ann's real id on each message, so on arrival readMessage finds that
  // 'somebody else' does not match sender_id and drops that invite.
  const sendResults = await Promise.all([
    sendTableInvite({ ...invite, fromUserId: 'somebody else' }, ann.client),
    sendTableInvite(invite, ann.client),
  ])
  expect(sendResults).toEqual([expect.objectContaining({ ok: true }), expect.objectContaining({ ok: true })])
  await vi.waitFor(() => expect(onInvite).toHaveBeenCalled())
  // The page may read an invite that it has also received, so the same invite can arrive twice.
  for (const [received] of onInvite.mock.calls) expect(received).toMatchObject({ ...table, fromUserId: ann.id })

  const { inviteId } = onInvite.mock.calls[0][0]
  const reply = { toSenderUserId: ann.id, inviteId, responderUserId: bob.id, responderDisplayName: 'Bob' }
  await sendTableInviteResponse({ ...reply, decision: 'accepted' }, bob.client)
  // One reply reaches both channels. Its toUserId is the responder, Bob, and equals the sender_id
  // on either side, so Ann's page and Bob's own page both accept it.
  for (const listener of [onResponse, onOwnResponse]) {
    await vi.waitFor(() => expect(listener).toHaveBeenCalledOnce())
    expect(listener.mock.calls[0]?.[0]).toMatchObject({ inviteId, toUserId: bob.id, decision: 'accepted' })
  }
  // Checked last, when the invite and the reply have both been delivered, so a wrong delivery on
  // the way would have been counted.
  expect(onOther).not.toHaveBeenCalled()
  stopBob()
  stopAnn()
})

it('returns the reason if an invite could not be sent', async () => {
  const send = (change: object, client: ProcedureClient = ann.client) =>
    sendTableInvite({ ...table, toUserId: bob.id, fromUserId: ann.id, ...change }, client)
  // These three refusals return before any request is made, so they have no cause and do not use
  // up Ann's allowance.
  expect(await send({ fromUserId: '' })).toEqual({ ok: false, reason: 'Missing user id.' })
  expect(await send({ fromUserId: bob.id })).toEqual({ ok: false, reason: 'You cannot invite yourself.' })
  expect(await send({ roomId: '' })).toEqual({ ok: false, reason: 'Room not ready yet.' })
  const signedOut = { ok: false, reason: 'not authenticated', cause: 'signed-out' }
  expect(await send({}, backend.newClient())).toEqual(signedOut)
  const results = []
  // Only the last of the ten results is checked, so the test does not fix the exact limit. This
  // refusal has no cause either, because the backend answered the request normally with ok set to
  // false.
  for (let n = 0; n < 10; n += 1) results.push(await send({}))
  expect(results.at(-1)).toEqual({ ok: false, reason: 'rate_limited' })
})

it('sends an invite again after a network error', async () => {
  // The first call rejects and the second goes through to Ann's real client. A reply is used here,
  // but invites take the same path through sendToPlayer.
  const rpc = vi.fn((name: string, args?: Record<string, unknown>) => ann.client.rpc(name, args))
  rpc.mockRejectedValueOnce(new TypeError('Failed to fetch') as never)
  const reply = { toSenderUserId: bob.id, inviteId: 'i1', responderUserId: ann.id, responderDisplayName: 'Ann' }
  await sendTableInviteResponse({ ...reply, decision: 'declined' }, { rpc } as ProcedureClient)
  expect(rpc).toHaveBeenCalledTimes(2)
  // The reply is built once, before the first attempt, so both calls carry the same inviteId and
  // time. A receiver can then recognise the second copy.
  expect(rpc.mock.calls[0]).toEqual(rpc.mock.calls[1])
})

it('delivers an invite that was sent while the page was disconnected, until its table closes', async () => {
  const cem = await backend.newPlayer('cem')
  // Cem has no subscription yet, so this invite can reach him only through the request for open
  // invites that follows joining.
  const sent = await sendTableInvite({ ...table, toUserId: cem.id, fromUserId: bob.id }, bob.client)
  const inviteId = sent.ok && sent.inviteId
  const [onInvite, onWithdrawn] = [vi.fn(), vi.fn()]
  // The connection still fails for two requests.
  const lostRequest = new TypeError('Failed to fetch') as never
  // Two failures use up the first request and its immediate repeat. The third request comes only
  // after the 3-second retry delay, which is why the wait below allows 10 seconds.
  vi.spyOn(cem.client, 'rpc').mockRejectedValueOnce(lostRequest).mockRejectedValueOnce(lostRequest)
  const stop = subscribeTableInvites({ userId: cem.id, onInvite, onResponse: vi.fn(), onWithdrawn }, cem.client)
  await vi.waitFor(() => expect(onInvite).toHaveBeenCalledOnce(), { timeout: 10_000 })
  expect(onInvite.mock.calls[0]?.[0]).toMatchObject({ ...table, inviteId, fromUserId: bob.id })
  const service = backend.newClient(await backend.serviceKey())
  // The table is opened with the inviter as its host and then closed, after which Cem must be told
  // that this invite is withdrawn.
  await service.rpc('server_room_open_v1', { p_room_id: table.roomId, p_host_user_id: bob.id })
  await service.rpc('server_room_close_v1', { p_room_id: table.roomId })
  await vi.waitFor(() => expect(onWithdrawn).toHaveBeenCalledWith(inviteId))
  stop()
  await cem.client.removeAllChannels()
})

it('ignores the time on the sender’s clock', async () => {
  const onInvite = vi.fn()
  const stop = subscribeTableInvites({ userId: ann.id, onInvite, onResponse: vi.fn() }, ann.client)
  await vi.waitFor(() => expect(ann.client.getChannels()[0]?.state).toBe('joined'))
  // The clock of the sender's device is ten minutes behind.
  vi.spyOn(Date, 'now').mockReturnValueOnce(Date.now() - 600_000)
  await sendTableInvite({ ...table, toUserId: ann.id, fromUserId: bob.id }, bob.client)
  await vi.waitFor(() => expect(onInvite).toHaveBeenCalled())
  // The sender's expiresAt lies about nine minutes in the past, so a positive remainder proves
  // that the receiver replaced it on arrival. The 10-second margin allows for slow delivery.
  const remainingMs = onInvite.mock.calls[0][0].expiresAt - Date.now()
  expect(remainingMs).toBeGreaterThan(50_000)
  expect(remainingMs).toBeLessThanOrEqual(60_000)
  stop()
})
