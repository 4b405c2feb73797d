import { generateKeyPairSync, sign } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:http'
import * as v from 'valibot'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../backend/startTestBackend'
import { configuredBackend, connectHostedBackend } from '../hostedBackend'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

let backend: TestBackend
beforeAll(async () => {
  backend = await startTestBackend()
})
afterAll(() => backend.close())

test('a game server with a hosted backend identifies players by their tokens, and opens rooms with its service key', async () => {
  const hostedBackend = connectHostedBackend(`${backend.origin}/backend`, await backend.serviceKey())
  const player = await backend.newPlayer('mala')
  expect(await hostedBackend.userIdOf(player.token)).toBe(player.id)
  expect(await hostedBackend.userIdOf('forged')).toBeUndefined()
  const room = { p_room_id: 'ABC234', p_host_user_id: player.id }
  expect(await hostedBackend.call('server_room_open_v1', room)).toMatchObject({ ok: true })
  expect(await hostedBackend.call('server_room_open_v1', room)).toMatchObject({ ok: false, reason: 'taken' })
})

test('with a wrong service key it logs why no room opens, and does not treat players as invalid', async () => {
  const connect = (key: string, url = `${backend.origin}/backend`) => connectHostedBackend(url, key)
  const why = (hostedBackend: ReturnType<typeof connect>, name = 'server_room_open_v1') =>
    hostedBackend.call(name, { p_room_id: 'ABC235' }).then(() => 'opened', String)
  const wrongConnection = connect('secret')
  expect(await why(wrongConnection)).toMatch(/BACKEND_SERVICE_KEY is not accepted.* 401/)
  await expect(wrongConnection.userIdOf('forged')).rejects.toThrow('The backend answered')
  expect(await why(connect(await backend.serviceKey()), 'server_of_next_year')).toMatch(/PGRST202.*server_of_next_year/)
  expect(await why(connect('secret', 'http://127.0.0.1:9'))).toContain('fetch failed')
  // The error message of the platform contains the whole header.
  expect(await why(connect(' secret\nsecret '))).toMatch(/^(?!.*secret).*invalid header value/s)
})

test('it does not start with the key of the guide, with which every request would fail', async () => {
  vi.stubEnv('VITE_BACKEND_URL', backend.origin)
  vi.stubEnv('BACKEND_SERVICE_KEY', 'sb_secret_…')
  onTestFinished(() => void vi.unstubAllEnvs())
  await expect(configuredBackend()).rejects.toThrow(/^BACKEND_SERVICE_KEY .* Copy the whole key/)
})

test('two game servers do not affect each other’s rooms when they start and stop', async () => {
  const hosted = connectHostedBackend(`${backend.origin}/backend`, await backend.serviceKey())
  const player = await backend.newPlayer('kumari')
  await withServer({ backend: hosted }, async ({ port }) => {
    const [host] = await openTable(port, 1, [player.token])
    await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
    await withServer({ backend: hosted }, async () => {})
    const result = {
      abandoned: false,
      hands_played: 3,
      winner_team: 'A',
      lifelines_a: 4,
      lifelines_b: 0,
      stayed: ['P1'],
    }
    await hosted.call('server_match_end_v1', { p_room_id: host.roomId, p_result: result })
    const { data } = await player.client.rpc('get_my_unclaimed_matches_v1')
    expect(data).toMatchObject([{ match_id: host.roomId }])
    await host.leave()
  })
})

test('a token with invalid characters gets no seat, and does not keep the others from being paid', async () => {
  const hosted = connectHostedBackend(`${backend.origin}/backend`, await backend.serviceKey())
  await withServer({ backend: hosted }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const visitor = await ScriptedPlayer.connect(port)
    for (const accessToken of ['forged', 'two\nlines', 'é'.repeat(43), '☃', '']) {
      const pendingJoin = visitor.ask('JOIN_ROOM', { roomId: host.roomId, displayName: 'X', accessToken })
      expect(await visitor.errorOrOk(pendingJoin)).toBe('Forbidden: access token not accepted')
    }
    for (const player of [host, visitor]) await player.leave()
  })
})

test('a token that was valid when the player joined counts, although it expired while the backend was down', async () => {
  // Node has no WebSocket of its own before version 22, but the tests add one.
  vi.stubGlobal('WebSocket', undefined)
  const { privateKey, publicKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const jwk = { ...publicKey.export({ format: 'jwk' }), kid: 'key', alg: 'ES256', use: 'sig' }
  const server = createServer(({ url }, response) => {
    const hasKeys = url?.endsWith('/jwks.json')
    response.writeHead(hasKeys ? 200 : 403, { 'content-type': 'application/json' })
    response.end(JSON.stringify(hasKeys ? { keys: [jwk] } : { code: 403, msg: 'token is expired' }))
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  const { port } = v.parse(v.object({ port: v.number() }), server.address())
  const hosted = connectHostedBackend(`http://127.0.0.1:${port}`, 'key')

  const now = Date.now()
  const MINUTE_MS = 60_000
  const createToken = (expiresAtMs: number) => {
    const claims = { sub: 'mala', exp: Math.floor(expiresAtMs / 1000) }
    const text = [{ alg: 'ES256', kid: 'key', typ: 'JWT' }, claims]
      .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
      .join('.')
    const signature = sign('sha256', Buffer.from(text), { key: privateKey, dsaEncoding: 'ieee-p1363' })
    return `${text}.${signature.toString('base64url')}`
  }
  const expired = createToken(now - 5 * MINUTE_MS)
  expect(await hosted.userIdOf(expired, now - 30 * MINUTE_MS)).toBe('mala')
  expect(await hosted.userIdOf(expired, now), 'expired before it was sent').toBeUndefined()
  expect(await hosted.userIdOf(createToken(now + MINUTE_MS), now), 'signed out').toBeUndefined()
  const forged = `${expired.slice(0, -8)}AAAAAAAA`
  expect(await hosted.userIdOf(forged, now - 30 * MINUTE_MS)).toBeUndefined()
  expect(await hosted.userIdOf('e30.e30.x', now - 30 * MINUTE_MS)).toBeUndefined()
  server.close()
  vi.unstubAllGlobals()
})
