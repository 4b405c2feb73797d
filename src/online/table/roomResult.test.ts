import { expect, it } from 'vitest'
import type { RoomPlayer, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { humanSeatCount, isLeavingCostly } from './roomResult'

const seat = { displayName: '', ready: true, isBot: false, botTookOver: false, connected: true, handSize: 8 } as const

function tableWith(friend: Partial<RoomPlayer>): RoomPublicSnapshot {
  const players: RoomPlayer[] = [
    { ...seat, playerId: 'P1', teamId: 'TeamA' },
    { ...seat, playerId: 'P2', teamId: 'TeamB', ...friend },
    { ...seat, playerId: 'P3', teamId: 'TeamA', isBot: true },
  ]
  return { roomId: 'T', hostPlayerId: 'P1', phase: 'PLAYING', revision: 1, handNumber: 1, players }
}

it('lets go of whoever is alone with computer players, and of nobody whose friend may still come back', () => {
  const count = (friend: Partial<RoomPlayer>) => humanSeatCount(tableWith(friend))
  expect(count({ connected: false, botTookOver: true })).toBe(2)
  expect(count({ connected: false, botTookOver: true, hasLeft: true })).toBe(1)
})

it('takes coins for leaving from those who play, not from somebody whom the host took along', () => {
  const table = tableWith({ ready: false })
  expect([isLeavingCostly(table, 'P1'), isLeavingCostly(table, 'P2')]).toEqual([true, false])
  expect(isLeavingCostly(tableWith({ ready: true }), 'P2')).toBe(true)
})
