import { once } from 'node:events'
import { connect } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it, vi } from 'vitest'
import { gameSettings } from '../settings'
import { freshCode, NO_LIMITS, openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

const closeOf = (player: ScriptedPlayer) => expect.poll(() => player.closeCode)

it('limits clients that send too many requests, and disconnects those that continue', async () => {
  await withServer({}, async ({ port }) => {
    const hasty = await ScriptedPlayer.connect(port, 'Hasty')
    await hasty.create(freshCode())
    const setReady = () => hasty.errorOrOk(hasty.ask('SET_READY', { ...hasty.seatFields, ready: true }))
    const answers = await Promise.all(Array.from({ length: 40 }, setReady))
    expect(answers.slice(0, 30)).toEqual(Array(30).fill('OK'))
    expect(answers.at(-1)).toBe('rate_limited: rate limit exceeded')
    void Promise.all(Array.from({ length: 200 }, setReady))
    await closeOf(hasty).toBe(1008)

    const talker = await ScriptedPlayer.connect(port, 'Talker')
    await talker.create(freshCode())
    const { roomId } = talker
    const chats = Array.from({ length: 12 }, (_, i) => talker.ask('CHAT_MESSAGE', { roomId, chatText: `${i}` }))
    const refusedChats = (await Promise.all(chats)).filter((reply) => reply.type === 'ERROR')
    expect(refusedChats).toHaveLength(2)
    // Leaving and joining again does not reset the limit.
    const troll = await ScriptedPlayer.connect(port, 'Troll')
    const countAcceptedChats = async () => {
      await troll.join(roomId)
      const outcomes = Array.from({ length: 8 }, () =>
        troll.errorOrOk(troll.ask('CHAT_MESSAGE', { roomId, chatText: 'x' })),
      )
      const acceptedCount = (await Promise.all(outcomes)).filter((outcome) => outcome === 'OK').length
      await troll.ask('LEAVE_ROOM', troll.seatFields)
      return acceptedCount
    }
    expect((await countAcceptedChats()) + (await countAcceptedChats()) + (await countAcceptedChats())).toBeLessThan(16)
    // Requests with an access token have a stricter limit, because the backend has to check each token.
    const forged = { roomId, accessToken: 'forged' }
    const looks = Array.from({ length: 15 }, () => talker.errorOrOk(talker.ask('GET_PUBLIC_STATE', forged)))
    const answeredLooks = (await Promise.all(looks)).filter((outcome) => outcome === 'Reconnect token unknown')
    expect(answeredLooks.length).toBeLessThan(11)
    for (const player of [talker, troll]) await player.leave()
  })
})

it('accepts a hundred idle connections per IP address besides its players, and no more', async () => {
  await withServer({ settings: { maxConnectionsPerIp: 5 } }, async ({ port }) => {
    const lines = Array.from({ length: 130 }, () => connect(port, '127.0.0.1').on('error', () => {}))
    await expect.poll(() => lines.filter((line) => line.destroyed || line.readableEnded).length).toBe(25)
    for (const line of lines) line.destroy()
    await expect.poll(() => ScriptedPlayer.connect(port).then(() => 'in', String)).toBe('in')
  })
})

it('new connections do not allow more requests with access tokens', async () => {
  const rates = { ...NO_LIMITS, entry: { perSecond: 0.01, burst: 4 } }
  await withServer({ settings: { rates, maxConnectionsPerIp: 3 } }, async ({ port }) => {
    const outcomes: string[] = []
    for (let visit = 0; visit < 5; visit += 1) {
      const player = await ScriptedPlayer.connect(port)
      const ask = () =>
        player.errorOrOk(player.ask('JOIN_ROOM', { roomId: 'NOBODY', displayName: 'x', accessToken: 'x' }))
      outcomes.push(...(await Promise.all([ask(), ask(), ask()])))
      await player.leave()
    }
    expect(outcomes.map((outcome) => outcome.startsWith('rate_limited'))).toEqual([
      ...Array(12).fill(false),
      ...Array(3).fill(true),
    ])
  })
})

it('the close code names the reason', async () => {
  await withServer({}, async ({ port }) => {
    const send = async (data: string | Buffer, times = 1) => {
      const player = await ScriptedPlayer.connect(port)
      for (let i = 0; i < times; i++) player.socket.send(data)
      return player
    }
    await closeOf(await send(Buffer.from('{}'))).toBe(1003)
    await closeOf(await send('x'.repeat(65 * 1024))).toBe(1009)
    await closeOf(await send('{"type":"PING"}', 21)).toBe(1008)
    // Control frames are limited as well.
    const pinging = await ScriptedPlayer.connect(port)
    for (let i = 0; i < 30; i++) pinging.socket.pong()
    await closeOf(pinging).toBe(1008)
    const longNamedPlayer = await ScriptedPlayer.connect(port)
    expect(
      await longNamedPlayer.errorOrOk(longNamedPlayer.askRaw({ type: 'CHAT_MESSAGE', chatText: 'x'.repeat(5000) })),
    ).toBe('Frame too large')
    expect(await longNamedPlayer.errorOrOk(longNamedPlayer.askRaw({ type: 'constructor' }))).toBe('Unknown request')
    await longNamedPlayer.leave()
  })
})

it('forwarded messages never disconnect a player with a slow connection', async () => {
  await withServer({ settings: { rates: NO_LIMITS } }, async ({ port }) => {
    const [rude, slow] = await openTable(port, 2)
    const { roomId } = rude
    const call = (size: number) =>
      rude.errorOrOk(
        rude.ask('VOICE_SIGNAL', { roomId, toPlayerId: 'P2', voiceKind: 'ice', voicePayload: 'x'.repeat(size) }),
      )
    expect(await call(16 * 1024 + 1)).toBe('Invalid request')
    slow.socket.pause()
    for (let round = 0; round < 20; round++) await Promise.all(Array.from({ length: 50 }, () => call(16 * 1024)))
    await rude.ask('SET_READY', { ...rude.seatFields, ready: false })
    slow.socket.resume()
    await slow.until(({ players }) => players[0].connected && !players[0].ready, 'the table as it is by now')
    expect(slow.closeCode).toBeNull()
    await rude.leave()
    await slow.leave()
  })
  await withServer({}, async ({ port }) => {
    const [rude, other] = await openTable(port, 2)
    const signal = { roomId: rude.roomId, toPlayerId: 'P2', voiceKind: 'ice', voicePayload: 'x'.repeat(16 * 1024) }
    const calls = Array.from({ length: 20 }, () => rude.errorOrOk(rude.askRaw({ type: 'VOICE_SIGNAL', ...signal })))
    expect((await Promise.all(calls)).filter((outcome) => outcome === 'OK')).toHaveLength(16)
    await rude.leave()
    await other.leave()
  })
})

it('disconnects clients that keep sending after the close frame', async () => {
  await withServer({}, async ({ port }) => {
    // This client does not reply to the close frame and stops reading.
    const stubborn = connect(port, '127.0.0.1')
    stubborn.on('error', () => {})
    const key = 'dGhlIHNhbXBsZSBub25jZQ=='
    stubborn.write(
      `GET /ws HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${key}\r\n\r\n`,
    )
    await once(stubborn, 'data')
    const binaryFrame = Buffer.from([0x82, 0x80, 0, 0, 0, 0])
    const sending = setInterval(() => stubborn.write(binaryFrame), 10)
    const startedAt = Date.now()
    await once(stubborn, 'close')
    clearInterval(sending)
    expect(Date.now() - startedAt).toBeLessThan(20_000)
  })
})

it('a wrong room code counts once, whatever the request, and the number of wrong codes is limited', async () => {
  const { failedJoins: _, ...rates } = NO_LIMITS
  const settings = { rates: { ...rates, failedJoins: { perSecond: 0.001, burst: 3 } } }
  await withServer({ settings }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const guesser = await ScriptedPlayer.connect(port)
    const readTable = (roomId: string) => guesser.errorOrOk(guesser.ask('GET_PUBLIC_STATE', { roomId }))
    const join = (roomId: string, reconnectToken?: string) =>
      guesser.errorOrOk(guesser.ask('JOIN_ROOM', { roomId, displayName: 'G', reconnectToken }))
    for (let times = 0; times < 5; times++) expect(await readTable('LOST01')).toBe('Room not found')
    expect(await join('LOST01')).toBe('Room not found')
    expect([await join('LOST02'), await join('LOST03', 'token')]).toEqual(['Room not found', 'Room not found'])
    expect([await readTable('LOST04'), await join('LOST05')]).toEqual(
      Array(2).fill('rate_limited: rate limit exceeded'),
    )
    // Codes that were requested before still get the same result.
    expect([await readTable('LOST01'), await readTable(host.roomId)]).toEqual(['Room not found', 'OK'])
    await host.leave()
    await guesser.leave()
  })
})

it('limits the number of rooms per IP address', async () => {
  await withServer({ settings: { maxRoomsPerIp: 2 } }, async ({ port }) => {
    const hosts = [await openTable(port, 1), await openTable(port, 1)].flat()
    const greedy = await ScriptedPlayer.connect(port)
    await expect(greedy.create(freshCode())).rejects.toThrow('rate_limited')
    // The error does not reveal which codes are taken.
    await expect(greedy.create(hosts[1].roomId)).rejects.toThrow('rate_limited')
    await hosts[0].ask('LEAVE_ROOM', hosts[0].seatFields)
    await greedy.create(freshCode())
    for (const player of [...hosts, greedy]) await player.leave()
  })
})

it('closes rooms with a single inactive player when the server is full', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  await withServer({ settings: { maxRooms: 3 } }, async ({ port }) => {
    const friends = await openTable(port, 2)
    const [first] = await openTable(port, 1)
    const [second] = await openTable(port, 1)
    const [third] = await openTable(port, 1)
    await first.until(({ phase }) => phase === 'CLOSED', 'the end of the oldest lobby')
    for (const { roomId } of [second, third, friends[0]]) {
      expect(await first.errorOrOk(first.ask('GET_PUBLIC_STATE', { roomId }))).toBe('OK')
    }
    for (const lone of [second, third]) await lone.join(friends[0].roomId)
    const otherTables = [await openTable(port, 2), await openTable(port, 2)]
    for (const [host] of otherTables) await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await expect(openTable(port, 1)).rejects.toThrow('Server is busy')
    for (const player of [...friends, first, second, third, ...otherTables.flat()]) await player.leave()
  })
  expect(consoleWarn.mock.calls).toEqual([[expect.stringContaining('GAME_TABLES')]])
  consoleWarn.mockRestore()
  // With this scale, half an hour takes 1.8 s.
  await withServer({ settings: { clockScale: 0.001 } }, async ({ port }) => {
    const [forgotten] = await openTable(port, 1)
    const [host, guest] = await openTable(port, 2)
    await forgotten.until(({ phase, abandoned }) => phase === 'CLOSED' && abandoned, 'the end of a forgotten lobby')
    expect(host.table?.phase).toBe('LOBBY')
    for (const player of [forgotten, host, guest]) await player.leave()
  })
})

it('counts rooms and wrong codes before a slow backend has responded', async () => {
  const backend = {
    userIdOf: async () => undefined,
    async call(name: string) {
      await sleep(200)
      return { ok: name !== 'server_room_claim_v1' }
    },
  }
  const rates = { ...NO_LIMITS, failedJoins: { perSecond: 0.001, burst: 2 } }
  await withServer({ backend, settings: { maxRoomsPerIp: 3, rates } }, async ({ port }) => {
    const visitors = await Promise.all(Array.from({ length: 6 }, () => ScriptedPlayer.connect(port)))
    const atOnce = async (type: 'CREATE_ROOM' | 'JOIN_ROOM', fields: object) => {
      const outcomes = visitors.map((visitor) =>
        visitor.errorOrOk(visitor.askRaw({ type, roomId: freshCode(), displayName: 'X', ...fields })),
      )
      return (await Promise.all(outcomes)).filter((outcome) => !outcome.startsWith('rate_limited'))
    }
    expect(await atOnce('JOIN_ROOM', {})).toEqual(Array(2).fill('Room not found'))
    expect(await atOnce('CREATE_ROOM', { playerId: 'P1' })).toEqual(Array(3).fill('OK'))
    for (const visitor of visitors) await visitor.leave()
  })
})

it('behind a proxy, players are counted by their own IP addresses, and a missing header is logged', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  const from = (port: number, ip: string) =>
    ScriptedPlayer.connect(port, 'Page', { headers: { 'x-forwarded-for': ip } })
  await withServer({ settings: { maxConnectionsPerIp: 1, isBehindProxy: true } }, async ({ port }) => {
    const pages = [await from(port, '198.51.100.1'), await from(port, '198.51.100.2')]
    await expect(from(port, '198.51.100.1')).rejects.toThrow('503')
    for (const page of pages) await page.leave()
  })
  expect(consoleWarn.mock.calls).toEqual([[expect.stringContaining('GAME_PLAYERS_PER_ADDRESS')]])
  consoleWarn.mockClear()
  await withServer({}, async ({ port }) => {
    for (const ip of ['198.51.100.1', '198.51.100.2']) await (await from(port, ip)).leave()
  })
  expect(consoleWarn.mock.calls).toEqual([[expect.stringContaining('Set GAME_BEHIND_PROXY=1')]])
  consoleWarn.mockRestore()
})

it('a network with thousands of households gets a fifth of all connections and tables', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  const settings = { maxConnections: 20, maxConnectionsPerIp: 2, maxRooms: 10, maxRoomsPerIp: 1, isBehindProxy: true }
  await withServer({ settings }, async ({ port }) => {
    const from = (ip: string) => ScriptedPlayer.connect(port, 'Page', { headers: { 'x-forwarded-for': ip } })
    const machine = await Promise.all([1, 2, 3, 4].map((household) => from(`2001:db8:7:${household}00::1`)))
    await expect(from('2001:db8:7:500::1')).rejects.toThrow('503')
    const neighbour = await from('2001:db8:8:500::1')
    const openTable = (player: ScriptedPlayer) => player.create(freshCode()).then(() => 'opened', String)
    expect(await openTable(machine[0])).toBe('opened')
    expect(await openTable(machine[1])).toBe('opened')
    expect(await openTable(machine[2])).toContain('rate limit')
    expect(await openTable(neighbour)).toBe('opened')
    for (const player of [...machine, neighbour]) await player.leave()
  })
  expect(consoleWarn.mock.calls).toEqual([[expect.stringContaining('2001:db8:7::/48')]])
  consoleWarn.mockRestore()
})

it('logs once which header the proxy does not send, and answers health checks', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  await withServer({ settings: { isBehindProxy: true } }, async ({ port }) => {
    const origin = 'https://play.example'
    for (let attempt = 0; attempt < 2; attempt += 1) {
      await expect(ScriptedPlayer.connect(port, 'Page', { origin })).rejects.toThrow('403')
      const stripped = await fetch(`http://127.0.0.1:${port}/ws`, { headers: { 'sec-websocket-key': 'key' } })
      expect(stripped.status).toBe(426)
    }
    for (const ownOrigin of [origin, 'https://www.play.example']) {
      const page = await ScriptedPlayer.connect(port, 'Page', { origin: ownOrigin, headers: { host: 'play.example' } })
      await page.leave()
    }
    expect((await fetch(`http://127.0.0.1:${port}/health`)).status).toBe(200)
  })
  expect(consoleWarn.mock.calls).toEqual([
    [expect.stringContaining('X-Forwarded-For')],
    [expect.stringMatching(/https:\/\/play\.example .*127\.0\.0\.1.* Host /)],
    [expect.stringContaining('Upgrade')],
  ])
  consoleWarn.mockRestore()
})

it('reads the limits from the environment, and does not start with a value that is not a number', async () => {
  expect(gameSettings({}, { GAME_TABLES: '7', GAME_CONNECTIONS: ' 30 ', GAME_PLAYERS_PER_ADDRESS: '' })).toMatchObject({
    maxRooms: 7,
    maxConnections: 30,
    maxConnectionsPerIp: 40,
  })
  for (const GAME_TABLES of ['many', '0', '1e3', '-5'])
    expect(() => gameSettings({}, { GAME_TABLES })).toThrow('GAME_TABLES')
  // Without quotes, `.env.local` ends a value at "#".
  for (const GAME_ICE_SERVERS of ['turn:cards.example', '{}', '[{"urls":"turn:cards.example","credential":"a'])
    expect(() => gameSettings({}, { GAME_ICE_SERVERS })).toThrow('GAME_ICE_SERVERS')
  expect(gameSettings({}, { GAME_ICE_SERVERS: `'[{"urls":"turn:cards.example"}]'` }).iceServers).toHaveLength(1)
  expect(gameSettings({}, { GAME_ORIGINS: 'https://cards.example/, https://29.example' }).origins).toEqual([
    'https://cards.example',
    'https://29.example',
  ])
})

it('accepts pages of known sites only, and no more connections than the limit', async () => {
  const consoleWarn = vi.spyOn(console, 'warn').mockReturnValue()
  const settings = { origins: ['https://play.example'], maxConnections: 3 }
  await withServer({ settings }, async ({ port }) => {
    const open = (origin?: string) => ScriptedPlayer.connect(port, 'Page', { origin })
    const pages = [await open('https://play.example'), await open('http://localhost:3999')]
    await expect(open('https://elsewhere.example')).rejects.toThrow('403')
    pages.push(await open())
    await expect(open()).rejects.toThrow('503')
    // A rejected client cannot keep its connection open.
    const stubborn = connect({ port, host: '127.0.0.1', allowHalfOpen: true })
    stubborn.write('GET /ws HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
    stubborn.resume()
    await once(stubborn, 'end')
    const talking = setInterval(() => stubborn.write('still here'), 20)
    await new Promise((resolve) => stubborn.once('error', resolve))
    clearInterval(talking)
    for (const page of pages) await page.leave()
    await expect.poll(async () => (await open()).leave().then(() => 'in', String)).toBe('in')
  })
  expect(consoleWarn.mock.calls).toEqual([
    [expect.stringContaining('https://elsewhere.example')],
    [expect.stringContaining('GAME_CONNECTIONS')],
  ])
  consoleWarn.mockRestore()
})
