import { expect, it } from 'vitest'
import type { RoomPlayer, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { humanSeatCount } from './roomResult'

it('lets go of whoever is alone with computer players, and of nobody whose friend may still come back', () => {
  const seat = { displayName: '', ready: true, isBot: false, botTookOver: false, connected: true, handSize: 8 } as const
  const count = (friend: Partial<RoomPlayer>) => {
    const players: RoomPlayer[] = [
      { ...seat, playerId: 'P1', teamId: 'TeamA' },
      { ...seat, playerId: 'P2', teamId: 'TeamB', ...friend },
      { ...seat, playerId: 'P3', teamId: 'TeamA', isBot: true },
    ]
    const table: RoomPublicSnapshot = {
      roomId: 'T',
      hostPlayerId: 'P1',
      phase: 'PLAYING',
      revision: 1,
      handNumber: 1,
      players,
    }
    return humanSeatCount(table)
  }
  expect(count({ connected: false, botTookOver: true })).toBe(2)
  expect(count({ connected: false, botTookOver: true, hasLeft: true })).toBe(1)
})
