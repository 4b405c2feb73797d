// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { buildDeck } from '../../engine/rules/cards'
import { SEATS, teamIdOfSeat } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { currentTrickNumber } from '../../table/stage/currentTrickNumber'
import { useRoomTableView } from './useRoomTableView'

type Player = RoomPublicSnapshot['players'][number]

afterEach(() => void vi.useRealTimers())

/**
 * The changes apply to every seat except P1, the page's own, so a case describes all the other
 * players at once.
 */
const playersWith = (changes: Partial<Player> = {}) =>
  SEATS.map((playerId) => ({
    ...{ playerId, displayName: playerId, teamId: teamIdOfSeat(playerId) },
    ...{ ready: true, isBot: false, botTookOver: false, connected: true, handSize: 0 },
    ...(playerId !== 'P1' && changes),
  }))
const PAGE = {
  privateSnapshot: null,
  avatarUrl: null,
  selectedBidValue: null,
  pendingTrumpCardId: null,
  mySeat: 'P1',
} as const

it.each<[string, Partial<Player>, boolean]>([
  ['waits for a friend who still reads the scorecard', {}, true],
  ['does not wait for a disconnected player', { connected: false }, false],
  ['does not wait for a bot', { isBot: true }, false],
])('%s', (_, changes, isRead) => {
  const players = playersWith(changes)
  // A scored hand with its bid and match score, so that the view has a scorecard to check.
  const table: RoomPublicSnapshot = {
    ...{ roomId: 'ABC123', hostPlayerId: 'P1', phase: 'CLOSED', revision: 1, handNumber: 1, players },
    ...{ finalBidder: 'P1', finalBidValue: 60, finalBidTeam: 'TeamA', matchScore: { TeamA: 10, TeamB: 9 } },
  }
  // isHandRead is true in all the cases, so only the other players decide the result.
  const { result } = renderHook(() =>
    useRoomTableView({ ...PAGE, table, isHandRead: true, isTrayOpen: false, unreadChats: 0 }),
  )
  // Without a scorecard this is undefined, which fails the cases that expect false as well.
  expect(result.current?.scorecard?.isWaitingForOthers).toBe(isRead)
})

it('the turn ends with the fourth card, and the trick is counted after it has been shown', () => {
  // Must come before the table is built, because trickClearDeadlineMs is taken from the fake
  // clock.
  vi.useFakeTimers()
  const playedCards = SEATS.map((playerId, i) => ({ playerId, card: buildDeck()[i] }))
  // The moment after the fourth card: the same cards are both the current trick and a completed
  // one. The snapshot still names P1 as the one to move, yet no seat may be shown as active.
  const table: RoomPublicSnapshot = {
    ...{ roomId: 'ABC123', hostPlayerId: 'P1', phase: 'PLAYING', revision: 1, handNumber: 1, players: playersWith() },
    currentTrick: { trickNumber: 1, leader: 'P2', turn: 'P1', playedCards },
    completedTricks: [{ winner: 'P3', playedCards }],
    trickClearDeadlineMs: Date.now() + 3000,
  }
  const { result } = renderHook(() =>
    useRoomTableView({ ...PAGE, table, isHandRead: false, isTrayOpen: false, unreadChats: 0 }),
  )
  const displayedTable = () => {
    const view = result.current
    if (!view) throw new Error('no table')
    const onTurn = view.seats.filter((seat) => seat.isActive).map(({ id }) => id)
    // Takes the trick number from the winner once there is one, and from the view before that.
    // Both must be 1, so that the number does not jump while the trick is shown.
    return [view.phase, onTurn, view.trickWinner, view.trickWinner?.trickNumber ?? currentTrickNumber(view)]
  }
  // The pause begins at once, but the winner is still null so that the players can see the fourth
  // card first.
  expect(displayedTable()).toEqual(['TRICK_PAUSE', [], null, 1])
  act(() => void vi.advanceTimersByTime(500))
  expect(displayedTable()).toEqual(['TRICK_PAUSE', [], { id: 'P3', trickNumber: 1 }, 1])
})
