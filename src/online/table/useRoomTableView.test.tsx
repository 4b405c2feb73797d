// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { SEATS, teamIdOfSeat } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { useRoomTableView } from './useRoomTableView'

type Player = RoomPublicSnapshot['players'][number]

it.each<[string, Partial<Player>, boolean]>([
  ['waits for a friend who still reads the scorecard', {}, true],
  ['waits for nobody who is away', { connected: false }, false],
  ['waits for no computer player', { isBot: true }, false],
])('%s', (_, others, isRead) => {
  const players = SEATS.map((playerId) => ({
    ...{ playerId, displayName: playerId, teamId: teamIdOfSeat(playerId) },
    ...{ ready: true, isBot: false, botTookOver: false, connected: true, handSize: 0 },
    ...(playerId !== 'P1' && others),
  }))
  const table: RoomPublicSnapshot = {
    ...{ roomId: 'ABC123', hostPlayerId: 'P1', phase: 'CLOSED', revision: 1, handNumber: 1, players },
    ...{ finalBidder: 'P1', finalBidValue: 60, finalBidTeam: 'TeamA', matchScore: { TeamA: 10, TeamB: 9 } },
  }
  const input = { table, own: null, avatarUrl: null, selectedBidValue: null, pendingTrumpCardId: null }
  const { result } = renderHook(() =>
    useRoomTableView({ ...input, mySeat: 'P1', isHandRead: true, isTrayOpen: false, unreadChats: 0 }),
  )
  expect(result.current?.scorecard?.isRead).toBe(isRead)
})
