import { afterEach, expect, it, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import * as backendModule from '../../shell/backend/backend'
import type { ChannelClient } from '../../shell/backend/liveChannel'
import { sendTableInvite, sendTableInviteResponse, subscribeTableInvites } from './tableInviteChannel'

const { backend, ann, bob } = await startWithTwoPlayers()

afterEach(() => vi.restoreAllMocks())

const table = { fromDisplayName: 'Ann', fromAvatarUrl: null, roomCode: 'ABC123', roomId: 'ABC123' }

it('delivers an invite and its reply, and ignores forged senders', async () => {
  const [onInvite, onResponse, onOther] = [vi.fn(), vi.fn(), vi.fn()]
  // In development, React mounts each page twice, so the first subscription is cancelled at once.
  subscribeTableInvites({ userId: bob.id, onInvite: onOther, onResponse: onOther }, bob.client)()
  const stopBob = subscribeTableInvites({ userId: bob.id, onInvite, onResponse: onOther }, bob.client)
  const stopAnn = subscribeTableInvites({ userId: ann.id, onInvite: onOther, onResponse }, ann.client)
  await vi.waitFor(() => expect(bob.client.getChannels()[0]?.state).toBe('joined'))
  await vi.waitFor(() => expect(ann.client.getChannels()[0]?.state).toBe('joined'))

  const invite = { ...table, toUserId: bob.id, fromUserId: ann.id }
  const sendResults = await Promise.all([
    sendTableInvite({ ...invite, fromUserId: 'somebody else' }, ann.client),
    sendTableInvite(invite, ann.client),
  ])
  expect(sendResults).toEqual([expect.objectContaining({ ok: true }), expect.objectContaining({ ok: true })])
  await vi.waitFor(() => expect(onInvite).toHaveBeenCalled())
  expect(onInvite.mock.calls).toEqual([[expect.objectContaining({ ...table, fromUserId: ann.id })]])

  const { inviteId } = onInvite.mock.calls[0][0]
  const reply = { toSenderUserId: ann.id, inviteId, responderUserId: bob.id, responderDisplayName: 'Bob' }
  await sendTableInviteResponse({ ...reply, decision: 'accepted' }, bob.client)
  await vi.waitFor(() => expect(onResponse).toHaveBeenCalled())
  expect(onResponse.mock.calls[0][0]).toMatchObject({ inviteId, toUserId: bob.id, decision: 'accepted' })
  expect(onOther).not.toHaveBeenCalled()
  stopBob()
  stopAnn()
})

it('throws the reason if an invite could not be sent', async () => {
  const noClient: ChannelClient = {
    channel() {
      throw new Error('no channel')
    },
  }
  const send = (change: object) => sendTableInvite({ ...table, toUserId: 'b', fromUserId: 'a', ...change }, noClient)
  expect(await send({ fromUserId: '' })).toEqual({ ok: false, reason: 'Missing user id.' })
  expect(await send({ fromUserId: 'b' })).toEqual({ ok: false, reason: 'You cannot invite yourself.' })
  expect(await send({ roomId: '' })).toEqual({ ok: false, reason: 'Room not ready yet.' })
  expect(await send({})).toEqual({ ok: false, reason: 'no channel' })
  const otherClient = backend.newClient()
  const sendResult = await sendTableInvite({ ...table, toUserId: bob.id, fromUserId: ann.id }, otherClient)
  expect(sendResult).toEqual({ ok: false, reason: 'subscribe_channel_error' })
  await otherClient.removeAllChannels()
})

it('sends the invite through the backend if the friend’s channel is private', async () => {
  const rpc = vi.fn(async () => ({ data: { ok: true }, error: null }))
  vi.spyOn(backendModule, 'backendOrUndefined').mockReturnValue(Object.assign(backend.newClient(), { rpc }))
  const otherClient = backend.newClient()
  const sendResult = await sendTableInvite({ ...table, toUserId: bob.id, fromUserId: ann.id }, otherClient)
  expect(sendResult.ok).toBe(true)
  expect(rpc).toHaveBeenCalledWith('send_invite_message_v1', {
    p_to_user_id: bob.id,
    p_event: 'invite',
    p_payload: expect.objectContaining({ fromUserId: ann.id }),
  })
  await otherClient.removeAllChannels()
})

it('accepts the sender that the backend has added to a forwarded message, and ignores the time on the sender’s clock', async () => {
  const eventListeners: Record<string, (message: unknown) => void> = {}
  const channel = {
    on: (_: string, { event }: { event: string }, listen: (message: unknown) => void) => {
      eventListeners[event] = listen
    },
    subscribe: () => {},
    unsubscribe: async () => 'ok',
  }
  const onInvite = vi.fn()
  const listener = { userId: bob.id, onInvite, onResponse: vi.fn() }
  const client = Object.assign(backend.newClient(), { channel: () => channel })
  const stop = subscribeTableInvites(listener, client)
  await vi.waitFor(() => expect(eventListeners.invite).toBeDefined())
  // The clock of the sender's device is ten minutes behind.
  const payload = { ...table, inviteId: '1', fromUserId: ann.id, expiresAt: Date.now() - 540_000 }
  eventListeners.invite?.({ payload })
  eventListeners.invite?.({ payload: { ...payload, sender_id: ann.id }, meta: { sender_id: 'somebody else' } })
  expect(onInvite).not.toHaveBeenCalled()
  eventListeners.invite?.({ payload: { ...payload, sender_id: ann.id }, meta: { id: 'm' } })
  expect(onInvite).toHaveBeenCalledOnce()
  const remainingMs = onInvite.mock.calls[0][0].expiresAt - Date.now()
  expect(remainingMs).toBeGreaterThan(50_000)
  expect(remainingMs).toBeLessThanOrEqual(60_000)
  stop()
})
