/*
 * Tests which sounds follow from the difference between two snapshots. Each row changes a few
 * fields of one shared table, before or after the step, and names the expected sounds in order.
 */
import { expect, it } from 'vitest'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { roomSoundEvents } from './roomSoundEvents'

const card = { playerId: 'P2' as const }
/**
 * Stands in the middle of trick 4 of hand 2, with one card played and the contract already fixed.
 */
const table: RoomPublicSnapshot = {
  roomId: 'ABC234',
  hostPlayerId: 'P1',
  phase: 'PLAYING',
  revision: 9,
  handNumber: 2,
  players: [],
  finalBidder: 'P2',
  finalBidValue: 80,
  completedTrickCount: 3,
  currentTrick: { trickNumber: 4, leader: 'P2', turn: 'P3', playedCards: [card] },
  matchScore: { TeamA: 10, TeamB: 1 },
}

// In the row for the next hand the contract disappears. An undefined bid and a null contract are
// no events, so only 'cardDealt' remains.
it.each<[string, Partial<RoomPublicSnapshot>, Partial<RoomPublicSnapshot>, string[]]>([
  ['a second card', {}, { currentTrick: { ...table.currentTrick!, playedCards: [card, card] } }, ['cardPlayed']],
  ['the next trick', {}, { currentTrick: { ...table.currentTrick!, trickNumber: 5, playedCards: [] } }, []],
  ['a trick that is won', {}, { completedTrickCount: 4 }, ['trickWon']],
  ['nothing new', {}, { revision: 10 }, []],
  ['a bid', { finalBidder: undefined, finalBidValue: undefined }, {}, ['bidPlaced', 'trumpLocked']],
  ['the next hand', {}, { handNumber: 3, finalBidder: undefined, finalBidValue: undefined }, ['cardDealt']],
  ['the last hand', {}, { phase: 'CLOSED', matchScore: { TeamA: 10, TeamB: 0 } }, ['handScored', 'matchOver']],
])('returns the sounds for %s', (_, before, after, expectedSounds) => {
  expect(roomSoundEvents({ ...table, ...before }, { ...table, ...after })).toEqual(expectedSounds)
})

it('plays no sounds for past events when a page opens in the middle of a hand', () => {
  expect(roomSoundEvents(null, { ...table, trumpRevealed: true })).toEqual([])
})
