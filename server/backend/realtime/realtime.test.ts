/*
 * Checks the live channels end to end against a started test backend: who may join, which messages
 * and row changes arrive, and when a connection or channel is ended. The three players and the
 * server are created once and shared, so renamed profiles, friend requests and used-up rate limits
 * carry over from one test to the next. Some tests use the client library, others a bare socket
 * that records what the server sends. Tests that need other limits start a backend of their own,
 * and two work directly on the presence store or a separate database.
 */
import type { RealtimeChannel } from '@supabase/supabase-js'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { WebSocket as Socket } from 'ws'
import { openDatabase } from '../openDatabase'
import { startTestBackend, type TestBackend } from '../startTestBackend'
import { createPresence } from './presence'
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
  // The clients leave their channels while the server can still answer them, so this has to come
  // before `server.close()`.
  for (const { client } of [ann, bob, eve]) await client.removeAllChannels()
  await server.close()
})

/** Subscribes to a channel, and returns its status once it delivers changes. */
const subscribe = (channel: RealtimeChannel) =>
  new Promise<string>((resolve) => {
    // With row changes, the successful reply to the join comes too early: the server fills
    // `member.subscriptions` only when `rowChangesDelayMs` has passed, and then sends this
    // `system` message. A change made before it would be missed.
    channel.on('system', {}, () => resolve('SUBSCRIBED'))
    channel.subscribe((status) => {
      // A channel without row changes gets no `system` message, so its first status must settle
      // the promise. Failures such as `CHANNEL_ERROR` settle it too, which lets tests compare the
      // status instead of running into a timeout.
      if (status !== 'SUBSCRIBED' || !channel.bindings.postgres_changes?.length) resolve(status)
    })
  })

/**
 * The full topic, including the `realtime:` prefix, because a bare socket has no client library to
 * add it.
 */
const PRESENCE = 'realtime:velmora-presence-v1'

/** Opens a connection without the client library, to see exactly what the server sends. */
async function openSocket(player: Player, { access_token = player.token, origin = server.origin } = {}) {
  const socket = new Socket(`${origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
  // biome-ignore lint/suspicious/noExplicitAny: the tests check the payloads
  const received: { topic: string; event: string; payload: any }[] = []
  // Listening starts before the connection is open, so no early message is lost.
  socket.on('message', (data) => {
    // A message is an array of join reference, reference, topic, event and payload. The two
    // references are skipped.
    const [, , topic, event, payload] = JSON.parse(String(data))
    received.push({ topic, event, payload })
  })
  await new Promise((resolve) => socket.once('open', resolve))
  let ref = 0
  const send = (topic: string, event: string, payload: object) => {
    ref += 1
    // The join reference is the same for all messages, while the second number counts up with each
    // one.
    socket.send(JSON.stringify(['1', String(ref), topic, event, payload]))
  }
  /** Returns the payload of the next message with this event, and ignores all messages before it. */
  const waitFor = (event: string, topic?: string) =>
    vi.waitFor(
      () => {
        // Without a topic, the event matches on any channel. A test with several channels must
        // pass the topic, or it may take the answer meant for another one.
        const index = received.findIndex((message) => message.event === event && (!topic || message.topic === topic))
        if (index < 0) throw new Error(`No ${event}`)
        // Removes the match and everything before it. With a reply followed by `presence_state` in
        // the list, waiting for `presence_state` also drops the reply, so tests must wait for
        // events in the order in which they arrive.
        return received.splice(0, index + 1).at(-1)?.payload
      },
      { timeout: 10_000, interval: 5 },
    )
  return {
    socket,
    send,
    waitFor,
    join(topic: string, config: object = {}) {
      const presence = { key: player.id }
      // `config` is spread last, so a test can replace the presence key or add row changes. Only
      // the presence topic is joined as a private channel by default.
      send(topic, 'phx_join', { access_token, config: { private: topic === PRESENCE, presence, ...config } })
      return waitFor('phx_reply', topic)
    },
  }
}

describe('realtime', () => {
  it('delivers a message of the database to the owner of a private channel only', async () => {
    const [onMessage, overheard] = [vi.fn(), vi.fn()]
    const listen = ({ client }: Player, isPrivate: boolean, listener: () => void) =>
      client
        .channel(`v304-inv-${bob.id}`, { config: { private: isPrivate } })
        .on('broadcast', { event: 'invite' }, listener)
    expect(await subscribe(listen(bob, true, onMessage))).toBe('SUBSCRIBED')
    // The refusal comes from the rights on the private channel: without `reads`, the server
    // answers the join with an error.
    expect(await subscribe(listen(eve, true, overheard))).toBe('CHANNEL_ERROR')
    await eve.client.removeAllChannels()
    // The public channel of the same name is a different one.
    expect(await subscribe(listen(eve, false, overheard))).toBe('SUBSCRIBED')
    // The name is not ASCII, so the test also shows that such text passes unchanged through the
    // database and the socket.
    const p_payload = { roomCode: 'ABC123', name: 'ආයුබෝවන්' }
    const { data } = await ann.client.rpc('send_invite_message_v1', {
      p_to_user_id: bob.id,
      p_event: 'invite',
      p_payload,
    })
    expect(data).toEqual({ ok: true })
    await vi.waitFor(() => expect(onMessage).toHaveBeenCalledOnce())
    // `sender_id` is not part of the payload that ann passed to the function, so it is added on
    // the way.
    expect(onMessage.mock.calls[0]?.[0]).toMatchObject({ payload: { ...p_payload, sender_id: ann.id } })
    expect(overheard).not.toHaveBeenCalled()
  })

  it('shows who is online under the real user ids: each change adds one entry and removes the former one', async () => {
    const onlooker = await openSocket(ann)
    await onlooker.join(PRESENCE)
    // The onlooker is a member before anybody is tracked. From here on, each status change reaches
    // it as a `presence_diff`.
    await onlooker.waitFor('presence_state')
    const [tab, otherTab] = [await openSocket(bob), await openSocket(bob)]
    const track = async (page: typeof tab, status: string) => {
      page.send(PRESENCE, 'presence', { event: 'track', payload: { status } })
      return onlooker.waitFor('presence_diff')
    }
    // Bob joins under ann's key. The join itself succeeds, but `track` is refused because the key
    // differs from the user id of his token.
    await tab.join(PRESENCE, { presence: { key: ann.id } })
    tab.send(PRESENCE, 'presence', { event: 'track', payload: { status: 'online' } })
    expect(await tab.waitFor('phx_reply')).toMatchObject({ status: 'error' })
    // Joining again on the same socket replaces the membership with the wrong key. The old one had
    // no published entry, so leaving it causes no `presence_diff` that could disturb the following
    // checks.
    for (const page of [tab, otherTab]) await page.join(PRESENCE)
    const entry = (status: string) => ({ [bob.id]: { metas: [expect.objectContaining({ status })] } })
    const first = await track(tab, 'online')
    expect(first).toEqual({ joins: entry('online'), leaves: {} })
    // Entries belong to connections, not to users: the second tab adds its own entry, and the one
    // of the first tab does not appear under `leaves`.
    expect(await track(otherTab, 'away')).toEqual({ joins: entry('away'), leaves: {} })
    const { phx_ref } = first.joins[bob.id].metas[0]
    // The former entry leaves with its old `phx_ref`, and the new entry names the same value as
    // `phx_ref_prev`. A page can thus tell a replaced entry from a player who went offline.
    expect(await track(tab, 'in_game')).toEqual({
      joins: { [bob.id]: { metas: [{ status: 'in_game', phx_ref: expect.any(String), phx_ref_prev: phx_ref }] } },
      leaves: { [bob.id]: { metas: [{ status: 'online', phx_ref }] } },
    })
    const newcomer = await openSocket(eve)
    await newcomer.join(PRESENCE)
    const state = await newcomer.waitFor('presence_state')
    // The first tab is listed first although it changed last, because setting an existing key of a
    // `Map` keeps its position.
    expect(state[bob.id].metas.map(({ status }: { status: string }) => status)).toEqual(['in_game', 'away'])
    tab.socket.close()
    expect(await onlooker.waitFor('presence_diff')).toEqual({ joins: {}, leaves: entry('in_game') })
    for (const page of [onlooker, otherTab, newcomer]) page.socket.close()
  })

  it('sends quick changes of the online status together, and newcomers know the same as everybody else', () => {
    const presence = createPresence<object>()
    // Members are compared by identity, so two empty objects stand for two different connections.
    const [tab, otherTab] = [{}, {}]
    const entry = (status: string) => ({ bob: { metas: [expect.objectContaining({ status })] } })
    presence.track(tab, 'bob', { status: 'online' })
    expect(presence.publishChanges()).toEqual({ joins: entry('online'), leaves: {} })
    presence.track(tab, 'bob', { status: 'in_game' })
    presence.track(otherTab, 'bob', { status: 'online' })
    // `state` shows published entries only. Both later changes are still pending, so a newcomer
    // sees `online` and gets the rest with the next difference, like everybody else.
    expect(presence.state()).toEqual(entry('online'))
    presence.untrack(otherTab)
    presence.track(tab, 'bob', { status: 'away' })
    // Only the latest change of a member counts. `in_game` is overwritten by `away` before anybody
    // sees it, and the other tab came and went without being published, so it appears on neither
    // side.
    expect(presence.publishChanges()).toEqual({ joins: entry('away'), leaves: entry('online') })
    expect(presence.publishChanges()).toBeUndefined()
  })

  it('closes the channel of a page that changes its status too often', async () => {
    const page = await openSocket(bob)
    const track = () => page.send(PRESENCE, 'presence', { event: 'track', payload: { status: 'online' } })
    await page.join(PRESENCE)
    // The sixth change exceeds the quota. It is answered with `phx_close` instead of a
    // `phx_reply`, which is why only five replies are awaited.
    for (let n = 0; n < 6; n += 1) track()
    for (let n = 0; n < 5; n += 1) expect(await page.waitFor('phx_reply')).toMatchObject({ status: 'ok' })
    await page.waitFor('phx_close')
    page.socket.close()
  })

  it('closes a channel when its access token expires, unless the page has sent a new one', async () => {
    const page = await openSocket(bob)
    const topics = [PRESENCE, 'realtime:tournament-cups']
    for (const topic of topics) await page.join(topic)
    const access_token = await server.shortToken(bob, 2)
    // Both channels now have a timer for the short token. The next line renews only the presence
    // channel, which clears its timer and leaves the other channel to expire.
    for (const topic of topics) page.send(topic, 'access_token', { access_token })
    page.send(PRESENCE, 'access_token', { access_token: bob.token })
    expect(await page.waitFor('phx_close', 'realtime:tournament-cups')).toEqual({})
    page.send(PRESENCE, 'presence', { event: 'track', payload: { status: 'online' } })
    expect(await page.waitFor('phx_reply', PRESENCE)).toMatchObject({ status: 'ok' })
    // This token does not permit the private channel, so the channel is closed at once instead of
    // at an expiry time.
    page.send(PRESENCE, 'access_token', { access_token: 'local' })
    await page.waitFor('phx_close', PRESENCE)
    page.socket.close()
  })

  it('answers a refused request to join only after a while', async () => {
    const page = await openSocket(bob, { access_token: await server.shortToken(bob, -1) })
    const startedAt = performance.now()
    expect(await page.join(PRESENCE)).toMatchObject({ status: 'error' })
    expect(performance.now() - startedAt).toBeGreaterThanOrEqual(99)
    page.socket.close()
  })

  it('delivers row changes only some time after the channel was joined, and disconnects silent pages', async () => {
    // The order of the delays matters: the page sends nothing after its join, so the second
    // renaming must be delivered in the two seconds between the start of row changes and the idle
    // timeout.
    const strict = await startTestBackend({ realtimeSettings: { rowChangesDelayMs: 1000, idleTimeoutMs: 3000 } })
    const player = await strict.newPlayer('player')
    const page = await openSocket(player, { origin: strict.origin })
    const closed = new Promise((resolve) => page.socket.once('close', resolve))
    const topic = 'realtime:own-profile'
    await page.join(topic, { postgres_changes: [{ event: '*', schema: 'public', table: 'profiles' }] })
    const rename = (display_name: string) =>
      player.client.from('profiles').update({ display_name }).eq('auth_user_id', player.id)
    await rename('Missed')
    expect(await page.waitFor('system', topic)).toMatchObject({ extension: 'postgres_changes', status: 'ok' })
    await rename('Player')
    const { data } = await page.waitFor('postgres_changes', topic)
    // `waitFor` returns the first row change received, so this would be `Missed` if the earlier
    // renaming had been delivered.
    expect(data.record.display_name).toBe('Player')
    await closed
    await strict.close()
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
      // Evaluates the calls anew each time, so `vi.waitFor` sees changes that arrive while it is
      // polling.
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
    // The event is repeated as a literal because its type in `rows` is widened to `string`, which
    // does not fit the signature of `on`.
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
    // The rows are written one after the other. Together with the update this makes three changes:
    // the filtered channel receives the two of `test-cup`, the unfiltered one all three.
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
    // An inserted row has no former version, hence `null`. For the deleted row, the count, rounds
    // and status are left out.
    await vi.waitFor(() => expect(oldRecords).toEqual([null, { event_slug: 'test-cup', phase_key: 'cup' }]))
    await database.close()
  })

  // The first message can be parsed, but `JSON.stringify` exceeds the stack when the length of the
  // presence entry is checked. The second has a null character in the channel name, which
  // PostgreSQL does not accept in text. Both errors end in the `catch` that terminates the socket.
  it.each([
    [
      'cannot be encoded',
      `["1","1","${PRESENCE}","presence",{"event":"track","payload":{"a":${'['.repeat(15_000)}${']'.repeat(15_000)}}}]`,
    ],
    ['the database rejects', '["1","1","realtime:\\u0000","phx_join",{"config":{"private":true}}]'],
  ])('disconnects only the sender of a message that %s', async (_, message) => {
    const { socket, join } = await openSocket(ann)
    const closed = new Promise((resolve) => socket.once('close', resolve))
    // Without a membership, the first message would just be answered with an error before its
    // content is looked at.
    await join(PRESENCE)
    socket.send(message)
    await closed
    // A successful call afterwards shows that the backend still serves others.
    expect((await ann.client.rpc('is_internal_tester_v1')).error).toBeNull()
  })

  it('disconnects a client that sends too many empty frames', async () => {
    const socket = new Socket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
    const closed = new Promise((resolve) => socket.once('close', resolve))
    await new Promise((resolve) => socket.once('open', resolve))
    // Pongs count as messages of zero bytes. A connection may send 300 at once and 10 more per
    // second, so 700 in a row exceed the limit.
    for (let n = 0; n < 700; n += 1) socket.pong()
    await closed
  })

  it('disconnects a client that sends unreadable or very long messages', async () => {
    const open = async () => {
      const socket = new Socket(`${server.origin.replace('http', 'ws')}/backend/realtime/v1/websocket`)
      // An `error` event without a listener would throw and end the test run.
      socket.on('error', () => {})
      const closed = new Promise((resolve) => socket.once('close', resolve))
      await new Promise((resolve) => socket.once('open', resolve))
      return { socket, closed }
    }
    const [puzzling, lengthy] = [await open(), await open()]
    // Twenty unreadable messages are tolerated, and one more is allowed every three seconds, so
    // the 21st closes the connection with 1008. The long message gets 1009, the WebSocket code for
    // a message that is too big.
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
    // Counted again after all channels have been left, so that a late sixth notification would be
    // noticed.
    expect(notifiedSubscriptions).toHaveLength(5)
  })

  it('allows 100 channels per connection', async () => {
    const visitor = server.newClient()
    const statuses: string[] = []
    // Joins 101 channels in sequence. The pending request counts too: the 100th join makes 99 + 1
    // = 100 and passes, the next one makes 100 + 1 = 101 and is refused.
    for (let n = 0; n <= 100; n += 1) statuses.push(await subscribe(visitor.channel(`tournament-live-${n}`)))
    expect(statuses.slice(-2)).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR'])
    await visitor.removeAllChannels()
  })

  it('limits how often private channels are joined per IP address, even with many accounts', async () => {
    // With 0.001 per second, a used request returns only after 1000 seconds, so three private
    // joins use up the burst. Closing a socket gives nothing back, and the fourth player is
    // refused despite a new account and connection.
    const strict = await startTestBackend({
      realtimeSettings: { refusalDelayMs: 1, costlyRequests: { perSecond: 0.001, burst: 3 } },
    })
    const statuses: string[] = []
    for (const name of ['ann', 'bob', 'eve', 'fay']) {
      const { socket, join } = await openSocket(await strict.newPlayer(name), { origin: strict.origin })
      statuses.push((await join(PRESENCE)).status)
      socket.close()
    }
    expect(statuses).toEqual(['ok', 'ok', 'ok', 'error'])
    await strict.close()
  })
})
