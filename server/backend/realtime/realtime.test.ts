import type { RealtimeChannel } from '@supabase/supabase-js'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { WebSocket as Socket } from 'ws'
import { openDatabase } from '../openDatabase'
import { startTestBackend, type TestBackend } from '../startTestBackend'
import { readableChange, subscribeToRowChanges } from './rowChanges'

type Player = Awaited<ReturnType<TestBackend['newPlayer']>>
let server: TestBackend
let ann: Player
let bob: Player
let eve: Player
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startTestBackend()
  ann = await server.newPlayer('ann')
  bob = await server.newPlayer('bob')
  eve = await server.newPlayer('eve')
})
afterAll(async () => {
  for (const { client } of [ann, bob, eve]) await client.removeAllChannels()
  await server.close()
})

const subscribe = (channel: RealtimeChannel) =>
  new Promise<string>((resolve) => {
    channel.subscribe((status) => resolve(status))
  })

describe('realtime', () => {
  it('delivers an invite to the named friend only, with the id of its sender', async () => {
    const onMessage = vi.fn()
    const overheard = vi.fn()
    const topic = `v304-inv-${bob.id}`
    const inbox = bob.client.channel(topic).on('broadcast', { event: 'invite' }, onMessage)
    const eavesdropper = eve.client.channel(topic).on('broadcast', { event: 'invite' }, overheard)
    expect([await subscribe(inbox), await subscribe(eavesdropper)]).toEqual(['SUBSCRIBED', 'SUBSCRIBED'])

    const channel = ann.client.channel(topic, { config: { broadcast: { ack: true } } })
    expect(await subscribe(channel)).toBe('SUBSCRIBED')
    const invite = { type: 'broadcast', event: 'invite', payload: { fromUserId: ann.id, name: 'ආයුබෝවන්' } } as const
    expect(await channel.send(invite)).toBe('ok')
    await vi.waitFor(() => expect(onMessage).toHaveBeenCalledOnce())
    expect(onMessage.mock.calls[0]?.[0]).toMatchObject({ payload: invite.payload, meta: { sender_id: ann.id } })
    for (let n = 0; n < 9; n += 1) await channel.send(invite)
    expect(await channel.send(invite)).toBe('error')
    await vi.waitFor(() => expect(onMessage).toHaveBeenCalledTimes(10))
    expect(overheard).not.toHaveBeenCalled()
  })

  it('shows who is online, under the real user ids, until the connection closes', async () => {
    const open = (player: Player, key: string) =>
      player.client
        .channel('velmora-presence-v1', { config: { private: true, presence: { key } } })
        .on('presence', { event: 'sync' }, () => {})
    const annsView = open(ann, ann.id)
    const bobs = open(bob, ann.id)
    await subscribe(annsView)
    await subscribe(bobs)
    await annsView.track({ status: 'online' })
    await bobs.track({ status: 'online' })
    await bobs.track({ status: 'in_game' })
    const secondTab = server.newClient()
    await secondTab.auth.signInWithPassword({ email: 'bob@example.com', password: 'long enough' })
    const second = open({ ...bob, client: secondTab }, bob.id)
    await subscribe(second)
    await second.track({ status: 'online' })
    await vi.waitFor(() => expect(annsView.presenceState()[bob.id]).toHaveLength(2))
    await secondTab.removeAllChannels()
    await vi.waitFor(() =>
      expect(annsView.presenceState()).toEqual({
        [ann.id]: [expect.objectContaining({ status: 'online' })],
        [bob.id]: [expect.objectContaining({ status: 'in_game' })],
      }),
    )
    expect(Object.keys(bobs.presenceState()).sort()).toEqual([ann.id, bob.id].sort())
    await bob.client.realtime.disconnect()
    await vi.waitFor(() => expect(Object.keys(annsView.presenceState())).toEqual([ann.id]))
    expect(await subscribe(server.newClient().channel('velmora-presence-v1'))).toBe('CHANNEL_ERROR')
  })

  it('sends players changes of their own profile only', async () => {
    const onChange = vi.fn()
    const overheard = vi.fn()
    const follow = (player: Player, listener: () => void) =>
      player.client
        .channel(`profile-avatars:${ann.id.slice(0, 8)}`)
        .on('postgres_changes', { event: 'UPDATE', schema: 'public', table: 'profiles' }, listener)
    await subscribe(follow(ann, onChange))
    await subscribe(follow(eve, overheard))
    await ann.client.from('profiles').update({ display_name: 'Anna' }).eq('auth_user_id', ann.id)
    await eve.client.from('profiles').update({ display_name: 'Eva' }).eq('auth_user_id', eve.id)
    await vi.waitFor(() => expect(overheard).toHaveBeenCalledOnce())
    expect(onChange).toHaveBeenCalledOnce()
    // A change contains the same columns as a query by the player.
    const { data: readable } = await ann.client
      .from('profiles')
      .select('id, auth_user_id, display_name, avatar_url')
      .eq('auth_user_id', ann.id)
      .single()
    expect(onChange.mock.calls[0]?.[0]).toMatchObject({ eventType: 'UPDATE', old: { id: readable?.id } })
    expect(onChange.mock.calls[0]?.[0].new).toEqual(readable)
  })

  it('sends changes of a friend request to its two players only', async () => {
    const follow = async (player: Player) => {
      const onChange = vi.fn()
      const rows = { event: '*', schema: 'public', table: 'friend_requests' } as const
      const channel = player.client.channel(`friend-requests:${player.id.slice(0, 8)}`)
      expect(await subscribe(channel.on('postgres_changes', rows, onChange))).toBe('SUBSCRIBED')
      return () => onChange.mock.calls.map(([change]) => `${change.eventType} ${change.new.status}`)
    }
    const [toAnn, toBob, toEve] = [await follow(ann), await follow(bob), await follow(eve)]
    await ann.client.from('friend_requests').insert({ from_user_id: ann.id, to_user_id: bob.id, status: 'pending' })
    await bob.client.from('friend_requests').update({ status: 'accepted' }).eq('from_user_id', ann.id)
    await vi.waitFor(() => expect(toAnn()).toEqual(['INSERT pending', 'UPDATE accepted']))
    await vi.waitFor(() => expect(toBob()).toEqual(toAnn()))
    expect(toEve()).toEqual([])
  })

  it('sends changes of a bracket to signed-out visitors', async () => {
    const onMessage = vi.fn()
    const visitor = server.newClient()
    const rows = {
      event: '*',
      schema: 'public',
      table: 'tournament_event_brackets',
      filter: 'event_slug=eq.test-cup',
    }
    const channel = visitor
      .channel('tournament-live-test-cup-cup')
      .on('postgres_changes', { ...rows, event: '*' }, onMessage)
    expect(await subscribe(channel)).toBe('SUBSCRIBED')
    const drawn = vi.fn()
    const calendar = visitor
      .channel('tournament-cups')
      .on('postgres_changes', { event: '*', schema: 'public', table: rows.table }, drawn)
    expect(await subscribe(calendar)).toBe('SUBSCRIBED')
    const service = server.newClient(await server.serviceKey())
    const table = () => service.from('tournament_event_brackets')
    for (const event_slug of ['another-cup', 'test-cup'])
      await table().insert({ event_slug, phase_key: 'cup', participant_count: 8, total_rounds: 1, status: 'live' })
    await table().update({ status: 'completed' }).eq('event_slug', 'test-cup')
    await vi.waitFor(() =>
      expect(onMessage.mock.calls.map(([c]) => c.eventType + JSON.stringify(c.new))).toHaveLength(2),
    )
    expect(
      onMessage.mock.calls.map(([change]) => [change.eventType, change.new.participant_count, change.new.status]),
    ).toEqual([
      ['INSERT', 8, 'live'],
      ['UPDATE', 8, 'completed'],
    ])
    await vi.waitFor(() => expect(drawn).toHaveBeenCalledTimes(3))
    await visitor.removeAllChannels()
  })

  it('sends only the key of a deleted row', async () => {
    const database = await openDatabase()
    const oldRecords: unknown[] = []
    await subscribeToRowChanges(database, (change, columns) =>
      oldRecords.push(readableChange({ role: 'anon' }, change, columns).old_record),
    )
    const change = (sql: string) => database.runAs({ role: 'owner' }, (tx) => tx.query(sql))
    await change(`insert into tournament_event_brackets values ('test-cup', 'cup', 8, 3, 'live')`)
    await change('delete from tournament_event_brackets')
    await vi.waitFor(() => expect(oldRecords).toEqual([null, { event_slug: 'test-cup', phase_key: 'cup' }]))
    await database.close()
  })

  it('disconnects only the sender of a message that cannot be encoded', async () => {
    const socket = new WebSocket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
    const closed = new Promise((resolve) => socket.addEventListener('close', resolve))
    await new Promise((resolve) => socket.addEventListener('open', resolve))
    const sendMessage = (event: string, payload: string) =>
      socket.send(`["1","1","realtime:velmora-presence-v1","${event}",${payload}]`)
    sendMessage('phx_join', JSON.stringify({ access_token: ann.token }))
    sendMessage('presence', `{"event":"track","payload":{"a":${'['.repeat(15_000)}${']'.repeat(15_000)}}}`)
    await closed
    expect((await ann.client.rpc('is_internal_tester_v1')).error).toBeNull()
  })

  it('shows at most ten pages of a player, because each change sends all of them to all members', async () => {
    const pages = await Promise.all(
      Array.from({ length: 11 }, async () => {
        const page = server.newClient()
        await page.auth.signInWithPassword({ email: 'eve@example.com', password: 'long enough' })
        const channel = page.channel('velmora-presence-v1', { config: { private: true, presence: { key: eve.id } } })
        await subscribe(channel.on('presence', { event: 'sync' }, () => {}))
        return { page, channel }
      }),
    )
    for (const { channel } of pages) await channel.track({ status: 'online' })
    await vi.waitFor(() => expect(pages[0].channel.presenceState()[eve.id]).toHaveLength(10))
    await pages[1].channel.track({ status: 'away' })
    await vi.waitFor(() => expect(JSON.stringify(pages[0].channel.presenceState())).toContain('away'))
    expect(pages[0].channel.presenceState()[eve.id]).toHaveLength(10)
    for (const { page } of pages) await page.removeAllChannels()
  })

  it('disconnects a client that sends too many empty frames', async () => {
    const socket = new Socket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
    const closed = new Promise((resolve) => socket.once('close', resolve))
    await new Promise((resolve) => socket.once('open', resolve))
    for (let n = 0; n < 700; n += 1) socket.pong()
    await closed
  })

  it('disconnects a client that sends unreadable or very long messages', async () => {
    const open = async () => {
      const socket = new Socket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
      socket.on('error', () => {})
      const closed = new Promise((resolve) => socket.once('close', resolve))
      await new Promise((resolve) => socket.once('open', resolve))
      return { socket, closed }
    }
    const [puzzling, lengthy] = [await open(), await open()]
    for (let n = 0; n < 21; n += 1) puzzling.socket.send('?')
    lengthy.socket.send('?'.repeat(60_000))
    expect(await Promise.all([puzzling.closed, lengthy.closed])).toEqual([1008, 1009])
  })

  it('sends a change at most five times per connection, however many channels subscribe to it', async () => {
    const fan = await server.newPlayer('fan')
    const notifiedSubscriptions: number[] = []
    for (let n = 0; n < 20; n += 1) {
      const channel = fan.client.channel(`profile-avatars:${n}`)
      const subscription = { event: 'UPDATE', schema: 'public', table: 'profiles' } as const
      expect(await subscribe(channel.on('postgres_changes', subscription, () => notifiedSubscriptions.push(n)))).toBe(
        'SUBSCRIBED',
      )
    }
    await fan.client.from('profiles').update({ display_name: 'Fan' }).eq('auth_user_id', fan.id)
    await vi.waitFor(() => expect(notifiedSubscriptions).toHaveLength(5))
    await fan.client.removeAllChannels()
    expect(notifiedSubscriptions).toHaveLength(5)
  })

  it('allows 100 channels per connection', async () => {
    const visitor = server.newClient()
    const statuses: string[] = []
    for (let n = 0; n <= 100; n += 1) statuses.push(await subscribe(visitor.channel(`tournament-live-${n}`)))
    expect(statuses.slice(-2)).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR'])
    await visitor.removeAllChannels()
  })

  // Runs last, because it uses up the quota of this IP address.
  it('limits presence changes per IP address, even with many accounts', async () => {
    let replyCount = 0
    const flood = async (name: string) => {
      const { token } = await server.newPlayer(name)
      const socket = new Socket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
      await new Promise((resolve) => socket.once('open', resolve))
      const sendMessage = (ref: number, event: string, payload: object) =>
        socket.send(JSON.stringify(['1', `${ref}`, 'realtime:velmora-presence-v1', event, payload]))
      const allReplied = new Promise<void>((resolve) =>
        socket.on('message', (data) => {
          const [, ref, , event, payload] = JSON.parse(String(data))
          if (event === 'phx_reply' && payload.status === 'ok') replyCount += 1
          if (ref === '119') resolve()
        }),
      )
      sendMessage(0, 'phx_join', { access_token: token })
      for (let ref = 1; ref < 120; ref += 1)
        sendMessage(ref, 'presence', { event: 'track', payload: { status: 'online' } })
      await allReplied
      socket.close()
    }
    for (const name of ['crowd1', 'crowd2', 'crowd3', 'crowd4', 'crowd5']) await flood(name)
    expect(replyCount).toBeLessThan(550)
  })
})
