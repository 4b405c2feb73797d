/*
 * Checks the decisions behind the waiting room's banner: which banner roomBannerFor picks, whether
 * a match counts as running, and which words a server error gets. The constants below describe
 * tables and seat bindings, and the cases combine them. The order of the checks in roomBannerFor
 * matters to many cases, since several conditions can hold at once and the first one that applies
 * wins.
 */
import { expect, it } from 'vitest'
import { SEATS } from '../../engine/rules/seats'
import { ERROR_TEXTS, type ErrorCode } from '../../engine/wire/errorCodes'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { MOVED_TEXT, roomErrorMessage } from '../room/errorTexts'
import { isMatchRunning } from '../room/isMatchRunning'
import type { SeatBinding } from '../room/roomSeat'
import type { ReservedTable } from '../room/useReservedSeat'
import { withErrorCode } from '../socket/errorCodeOf'
import { roomBannerFor } from './roomBanner'

/**
 * An open lobby with free seats unless the changes say otherwise; tableWith({}) is therefore the
 * table that a new player can still join.
 */
const tableWith = (changes: Partial<RoomPublicSnapshot>): RoomPublicSnapshot => ({
  roomId: 'ABC123',
  hostPlayerId: 'P1',
  phase: 'LOBBY',
  revision: 1,
  handNumber: 1,
  players: [],
  ...changes,
})
const seated = { ready: true, isBot: false, botTookOver: false, connected: true, handSize: 0 }
const players = SEATS.map((playerId) => ({ ...seated, playerId, displayName: playerId, teamId: 'TeamA' as const }))
/**
 * Still in the LOBBY phase: it is closed to new players because of its taken seats, not because a
 * match has begun.
 */
const fullTable = tableWith({ players })
const playing = tableWith({ phase: 'PLAYING' })
/**
 * The phase CLOSED alone does not tell whether the match is over. At 8:10 it counts as running, at
 * 0:10 it has a winner, and an abandoned table is over without any score.
 */
const betweenHands = tableWith({ phase: 'CLOSED', matchScore: { TeamA: 8, TeamB: 10 } })
const finished = tableWith({ phase: 'CLOSED', matchScore: { TeamA: 0, TeamB: 10 } })
const abandonedTable = tableWith({ phase: 'CLOSED', abandoned: true })

const BOUND: SeatBinding = { kind: 'bound' }
const NONE: SeatBinding = { kind: 'none' }
/**
 * The kind is the same as for a player who never had a seat; the flag alone turns the text of a
 * closed table into MOVED_TEXT.
 */
const MOVED: SeatBinding = { kind: 'none', hasMoved: true }
/**
 * `isFinal` decides the way back for a refused seat: true leads to joining again, false to another
 * attempt with the stored seat, unless the table is gone.
 */
const refusedBinding = (reason: ErrorCode, isFinal: boolean): SeatBinding => ({ kind: 'refused', reason, isFinal })

// The columns are the case name, the binding, the table, the kind of the reserved seat and the
// expected part of the banner. For example, an expired token at an open table passes the
// seat-taken check and ends at the action 'join', while the same token at a full table gives
// 'seat-taken'. An abandoned table shows MOVED_TEXT to a player who has moved, because that check
// comes before the one for a finished table.
it.each<[string, SeatBinding, RoomPublicSnapshot | null, ReservedTable['kind'], object]>([
  ['a seated player waits', BOUND, tableWith({}), 'none', { kind: 'none' }],
  ['there is no snapshot yet', BOUND, null, 'none', { kind: 'connecting' }],
  ['the match runs', BOUND, playing, 'none', { kind: 'entering' }],
  ['a scorecard is up between two hands', BOUND, betweenHands, 'none', { kind: 'entering' }],
  ['the match has a winner', BOUND, finished, 'none', { kind: 'closed' }],
  ['the match was given up', BOUND, abandonedTable, 'none', { kind: 'closed' }],
  ['a player without a seat can join', NONE, tableWith({}), 'none', { kind: 'join', hasMoved: false }],
  ['the player has joined another table', MOVED, tableWith({}), 'none', { kind: 'join', hasMoved: true }],
  ['nobody is left at the table', MOVED, abandonedTable, 'none', { kind: 'closed', reason: MOVED_TEXT }],
  ['the account has a seat in the running match', NONE, playing, 'playing', { kind: 'join' }],
  [
    'the player has no seat in the running match, or has it in another browser',
    NONE,
    playing,
    'none',
    { kind: 'join-failed', canRetry: false, reason: expect.stringContaining('in the browser where you joined') },
  ],
  ['it is unknown whether the account has a seat', NONE, playing, 'unknown', { kind: 'connecting' }],
  ['all seats are taken', NONE, fullTable, 'none', { kind: 'join-failed', reason: 'This table is full.' }],
  ['the player has a seat on another device', NONE, fullTable, 'waiting', { kind: 'join' }],
  ['the seat was freed', refusedBinding('tokenExpired', true), tableWith({}), 'none', { action: 'join' }],
  ['the seat was given away', refusedBinding('tokenExpired', true), fullTable, 'none', { kind: 'seat-taken' }],
  ['the table is gone', refusedBinding('roomNotFound', true), tableWith({}), 'none', { action: 'none' }],
  [
    'nobody has started the match within half an hour',
    refusedBinding('roomIdle', true),
    abandonedTable,
    'none',
    { kind: 'closed', reason: expect.stringContaining('Nobody did anything') },
  ],
  ['the server was too busy', refusedBinding('rateLimited', false), tableWith({}), 'none', { action: 'bind' }],
])('%s', (_, binding, table, reservedSeat, banner) => {
  // No attempt to join is under way or has failed, so the binding, the table and the reserved seat
  // decide alone.
  const join = { isJoining: false, failure: null }
  // toMatchObject compares just the fields that a case lists, so a case can leave out the reason
  // or the kind.
  expect(roomBannerFor({ binding, join, reservedSeat, table, ending: null })).toMatchObject(banner)
})

// The failure 'Refused' is the same for the three tables. At the running and the full table the
// player is shut out, so the table's own reason replaces it and canRetry is false. At the open
// table the failure is kept and can be retried.
it('offers a retry only if it can succeed, and otherwise says why not', () => {
  const join = { isJoining: false, failure: 'Refused' }
  const banner = (table: RoomPublicSnapshot) =>
    roomBannerFor({ binding: NONE, join, reservedSeat: 'none', table, ending: null })
  expect([playing, fullTable, tableWith({})].map(banner)).toMatchObject([
    { canRetry: false, reason: expect.stringContaining('match has already begun') },
    { canRetry: false, reason: 'This table is full.' },
    { canRetry: true, reason: 'Refused' },
  ])
})

// The phase is CLOSED in three of these tables, and the result still differs between them. The
// banner and the choice of a seat when joining both depend on this answer.
it('a match is still running between two hands, but not after its end', () => {
  expect([playing, betweenHands, finished, abandonedTable, tableWith({})].map(isMatchRunning)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})

// The first text contains both "closed" and "token" and must be explained as a closed table,
// whatever its capitals. The last one has no wording of its own, so the server's text is quoted
// after "Server returned:".
it.each([
  ['Room CLOSED, token gone', 'This table has already started or closed.'],
  [ERROR_TEXTS.seatTaken, 'That seat just filled up — please try again, the server will pick a fresh seat.'],
  [ERROR_TEXTS.alreadyStarted, 'Action conflict — please refresh and try again.'],
  [ERROR_TEXTS.boundElsewhere, 'This device is already in another private table — leave that one first to join here.'],
  [ERROR_TEXTS.fourPlayers, 'Server returned: Four players are required to start.'],
])('has a text for the error "%s"', (error, text) =>
  expect(roomErrorMessage(withErrorCode({ type: 'ERROR', requestId: 'any', error }))).toBe(text),
)
