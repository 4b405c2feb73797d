/*
 * Runs the lobby service against a backend started for these tests. The long test follows one
 * player through creating, joining, using and leaving a room, so its steps depend on the rows and
 * random numbers left by earlier ones.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../../server/backend/startTestBackend'
import { generateRoomCode } from '../../engine/wire/roomCode'
import { createLobbyService } from './lobbyService'

let backend: TestBackend
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  backend = await startTestBackend()
})
afterAll(() => backend.close())

it('room codes contain no characters that are easily confused', () => {
  // A random number of 0 gives the first character, and one just below 1 gives the last without
  // running past the end.
  expect([generateRoomCode(() => 0), generateRoomCode(() => 1 - Number.EPSILON)]).toEqual(['AAAAAA', '999999'])
})

it('createRoom picks another code when the first one is taken, and seats the host', async () => {
  const ann = await backend.newPlayer('ann')
  // The random numbers produce the same code three times before a new one.
  const numbers = [0, 0, 0, 0.5].flatMap((number) => Array<number>(6).fill(number))
  // A code uses six numbers. The first room takes `AAAAAA`, the second meets it twice and succeeds
  // on its third and last attempt. Then the list is empty, so the third call gets zeros and fails
  // three times.
  const service = createLobbyService({ client: ann.client, rng: () => numbers.shift() ?? 0, maxCodeAttempts: 3 })
  expect(await service.createRoom({ maxPlayers: 9 })).toMatchObject({
    ok: true,
    value: { id: 'AAAAAA', room_code: 'AAAAAA', status: 'lobby', max_players: 4 },
  })
  const second = await service.createRoom({ maxPlayers: 0 })
  expect(second).toMatchObject({ ok: true, value: { max_players: 1 } })
  expect(await service.createRoom()).toEqual({
    ok: false,
    code: 'STORE_ERROR',
    message: 'Could not generate a unique room code',
  })

  const seated = await service.joinRoomByCode(' aaaaaa ')
  expect(seated).toMatchObject({ ok: true, value: { seat: { seat_id: 'P1', role: 'host', ready: false } } })
  // Joining again returns the existing seat instead of taking a second one.
  expect(await service.joinRoomByCode('AAAAAA')).toEqual(seated)
  expect(await service.setReady('AAAAAA', true)).toMatchObject({ ok: true, value: { ready: true } })
  expect(await service.markSeen('AAAAAA')).toEqual({ ok: true, value: undefined })
  expect(await service.getCurrentRoom()).toMatchObject({ ok: true, value: { room: { id: 'AAAAAA' } } })
  await service.leaveRoom('AAAAAA')
  expect(await service.getCurrentRoom()).toEqual({ ok: true, value: null })
  expect(await service.setReady('AAAAAA', true)).toMatchObject({ code: 'ROOM_NOT_FOUND' })
  expect(await service.joinRoomByCode('ZZZZZZ')).toMatchObject({ code: 'ROOM_NOT_FOUND' })
})

it('signed-out visitors get an error', async () => {
  const service = createLobbyService({ client: backend.newClient() })
  expect(await service.createRoom()).toMatchObject({ code: 'NOT_SIGNED_IN', message: 'Sign in required' })
  // For this question, being signed out simply means having no room.
  expect(await service.getCurrentRoom()).toEqual({ ok: true, value: null })
  // The blank code is refused before the sign-in check, hence not `NOT_SIGNED_IN`.
  expect(await service.joinRoomByCode('  ')).toMatchObject({ code: 'INVALID_INPUT' })
})
