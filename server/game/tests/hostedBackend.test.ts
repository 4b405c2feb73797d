import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestBackend, type TestBackend } from '../../backend/startTestBackend'
import { connectHostedBackend } from '../hostedBackend'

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
