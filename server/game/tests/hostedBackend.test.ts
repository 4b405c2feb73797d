import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestBackend, type TestBackend } from '../../backend/startTestBackend'
import { connectHostedBackend } from '../hostedBackend'
import { openTable, withServer } from './openTable'
import { ScriptedPlayer } from './scriptedPlayer'

let backend: TestBackend
beforeAll(async () => {
  backend = await startTestBackend()
}, 60_000)
afterAll(() => backend.close())

test('a game server elsewhere knows players by their token and opens rooms with its key', async () => {
  const link = connectHostedBackend(`${backend.origin}/backend`, await backend.serviceKey())
  const player = await backend.newPlayer('mala')
  expect(await link.userIdOf(player.token)).toBe(player.id)
  expect(await link.userIdOf('forged')).toBeUndefined()
  const room = { p_room_id: 'ABC234', p_host_user_id: player.id }
  expect(await link.call('server_room_open_v1', room)).toMatchObject({ ok: true })
  expect(await link.call('server_room_open_v1', room)).toMatchObject({ ok: false, reason: 'taken' })
})

test('without the service key nothing opens', async () => {
  const link = connectHostedBackend(`${backend.origin}/backend`, 'local')
  await expect(link.call('server_room_open_v1', { p_room_id: 'ABC235', p_host_user_id: null })).rejects.toThrow()
})

test('a token that cannot even be sent keeps nobody from being paid: it opens no seat', async () => {
  const hosted = connectHostedBackend(`${backend.origin}/backend`, await backend.serviceKey())
  await withServer({ backend: hosted }, async ({ port }) => {
    const [host] = await openTable(port, 1)
    const visitor = await ScriptedPlayer.connect(port)
    for (const accessToken of ['forged', 'two\nlines', 'é'.repeat(43), '☃', '']) {
      const joined = visitor.ask('JOIN_ROOM', { roomId: host.roomId, displayName: 'X', accessToken })
      expect(await visitor.outcome(joined)).toBe('Forbidden: access token not accepted')
    }
    for (const player of [host, visitor]) await player.leave()
  })
})
