// @vitest-environment happy-dom
import { afterEach, expect, it } from 'vitest'
import { playerKey, switchStorageNamespace, TABLE_SEAT_KEY } from '../../shell/storage/storageNamespaces'
import { clearLastPrivateRoom, readLastPrivateRoom, type StoredSeat, saveLastPrivateRoom } from './privateRoomSession'

const seat: StoredSeat = {
  roomId: 'ABC123',
  playerId: 'P2',
  reconnectToken: 'secret',
  isHost: false,
  displayName: '',
  tableCode: 'ABC123',
}
const inAWhile = (ms: number) => new Date(Date.now() + ms).toISOString()

afterEach(clearLastPrivateRoom)

it('returns the stored seat for its own room only, and until its token expires', () => {
  saveLastPrivateRoom({ ...seat, reconnectTokenExpiresAt: inAWhile(60_000) })
  expect(readLastPrivateRoom('ABC123')).toMatchObject(seat)
  expect(readLastPrivateRoom()).toMatchObject(seat)
  expect(readLastPrivateRoom('abc123')).toBeNull()
  saveLastPrivateRoom({ ...seat, reconnectTokenExpiresAt: inAWhile(-1000) })
  expect(readLastPrivateRoom('ABC123')).toBeNull()
  saveLastPrivateRoom({ ...seat, reconnectTokenExpiresAt: 'some day' })
  expect(readLastPrivateRoom('ABC123')).toMatchObject(seat)
})

it('a guest who signs in keeps the seat, and the next guest has none', () => {
  saveLastPrivateRoom(seat)
  switchStorageNamespace('dana')
  expect(readLastPrivateRoom()).toMatchObject(seat)
  clearLastPrivateRoom()
  switchStorageNamespace(null)
  expect(readLastPrivateRoom()).toBeNull()
})

it.each([
  ['the table of the guest', 'yesterday', -24, 'GUEST1'],
  ['the table of the account', 'later', 1, 'OTHER1'],
])('after a sign-in the player returns to %s if the account has a seat from %s', (_, __, hours, roomId) => {
  const storedAt = inAWhile(hours * 3_600_000)
  switchStorageNamespace('ruwan')
  localStorage.setItem(playerKey(TABLE_SEAT_KEY), JSON.stringify({ ...seat, roomId: 'OTHER1', storedAt }))
  switchStorageNamespace(null)
  saveLastPrivateRoom({ ...seat, roomId: 'GUEST1' })
  switchStorageNamespace('ruwan')
  expect(readLastPrivateRoom()?.roomId).toBe(roomId)
  clearLastPrivateRoom()
  switchStorageNamespace(null)
})

it.each([{ isHost: 'true' }, { playerId: 'P5' }, { storedAt: undefined }, { reconnectToken: '' }])(
  'takes no seat from a record with %j',
  (fault) => {
    const stored = { ...seat, storedAt: inAWhile(0), ...fault }
    localStorage.setItem('velmora304:lastPrivateRoom', JSON.stringify(stored))
    expect(readLastPrivateRoom()).toBeNull()
  },
)
