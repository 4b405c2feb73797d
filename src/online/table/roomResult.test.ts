/*
 * Tests who counts as a human at the table, when leaving costs coins and which account gets the
 * rewards. The cases share one small table and vary only the friend on seat P2.
 */
import { expect, it } from 'vitest'
import type { RoomPlayer, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { accountAtSeat, humanSeatCount, isLeavingCostly } from './roomResult'

const seat = { displayName: '', ready: true, isBot: false, botTookOver: false, connected: true, handSize: 8 } as const

/**
 * P1 is a human and P3 a bot, so the table has two humans unless the given fields change P2. They
 * are spread last and therefore override the defaults.
 */
function tableWith(friend: Partial<RoomPlayer>): RoomPublicSnapshot {
  const players: RoomPlayer[] = [
    { ...seat, playerId: 'P1', teamId: 'TeamA' },
    { ...seat, playerId: 'P2', teamId: 'TeamB', ...friend },
    { ...seat, playerId: 'P3', teamId: 'TeamA', isBot: true },
  ]
  return { roomId: 'T', hostPlayerId: 'P1', phase: 'PLAYING', revision: 1, handNumber: 1, players }
}

it('a player can leave without a penalty if only bots are left, but not while a friend may return', () => {
  const count = (friend: Partial<RoomPlayer>) => humanSeatCount(tableWith(friend))
  expect(count({ connected: false, botTookOver: true })).toBe(2)
  expect(count({ connected: false, botTookOver: true, hasLeft: true })).toBe(1)
})

it('leaving costs coins only for players who have made a move, not for those whom the host started without waiting', () => {
  const table = tableWith({ ready: false })
  expect([isLeavingCostly(table, 'P1'), isLeavingCostly(table, 'P2')]).toEqual([true, false])
  expect(isLeavingCostly(tableWith({ ready: true }), 'P2')).toBe(true)
})

// The page belongs to 'ana' in each case. A matching account or an unnamed seat yields her
// account; a seat with no account or with the account of 'ben' yields null.
it('rewards go to the account that took the seat, also while the backend is down, and not to one that signed in later', () => {
  const owner = (friend: Partial<RoomPlayer>) => accountAtSeat(tableWith(friend), 'P2', 'ana')
  expect([{ authUserId: 'ana' }, { isUnnamed: true as const }, {}, { authUserId: 'ben' }].map(owner)).toEqual([
    'ana',
    'ana',
    null,
    null,
  ])
})
