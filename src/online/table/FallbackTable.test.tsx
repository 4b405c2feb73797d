// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { readPublicSnapshot } from '../../engine/wire/serverFrames'
import { FallbackTable } from './FallbackTable'

// Unmounts the table after each test, so that the next test's queries by test id do not find two
// of them.
afterEach(cleanup)

/**
 * Only two of the four seats are taken, so P3 and P4 are rendered as empty. P1 is the player's own
 * seat in these tests.
 */
const people = [
  { playerId: 'P1', displayName: 'Ann', teamId: 'TeamA', ready: true, connected: true, handSize: 8 },
  { playerId: 'P2', displayName: 'Ben', teamId: 'TeamB', ready: false, connected: false, handSize: 8 },
]

/** A snapshot with a phase that this version of the page does not know. */
function renderTable(changes: Record<string, unknown>) {
  const snapshot = {
    roomId: 'abc234',
    hostPlayerId: 'P2',
    phase: 'SUPER_ASKING',
    revision: 1,
    handNumber: 1,
    players: people,
  }
  // The snapshot passes through the wire reader first, so the table gets data in the form that the
  // reader produces.
  const table = readPublicSnapshot({ publicSnapshot: { ...snapshot, ...changes } })
  if (!table) throw new Error('unreadable')
  const connection = { text: 'Connected', tone: 'connected' } as const
  render(
    <FallbackTable {...{ table, connection }} privateSnapshot={null} mySeat="P1" error={null} onSettings={() => {}} />,
    {
      wrapper: MemoryRouter,
    },
  )
}

/**
 * Gives undefined for an element that is not rendered, which lets the tests check for absence too.
 */
const text = (testId: string) => screen.queryByTestId(`gprm-${testId}`)?.textContent

it('describes a table in an unknown phase as text', () => {
  renderTable({ currentBid: { playerId: 'P2', value: 80, teamId: 'TeamB' } })
  expect(text('phase-pill')).toBe('SUPER_ASKING')
  expect(text('room-code')).toBe('ABC234')
  expect(text('bid-summary')).toBe('Current bid80 by P2 (Team B)')
  // textContent joins neighbouring elements without spaces: seat and team, name, then the tags
  // Host and Away.
  expect(text('seat-P2')).toBe('P2 · Team BBenHostAway')
  expect(text('seat-P3')).toBe('P3 · Team AWaiting…')
  // Both players hold 8 cards, but getByLabelText fails on more than one match, so this also
  // proves that the player's own backs are not drawn.
  expect(screen.getByLabelText('8 face-down cards').children).toHaveLength(8)
  expect(text('seat-P1-backs')).toBeUndefined()
  expect(text('bid-panel')).toBeUndefined()
  expect(text('own-hand-empty')).toBe('Hand will appear when the server delivers it.')
})

const bidByA = { currentBid: { playerId: 'P1', value: 80, teamId: 'TeamA' } }
const withAskHistory = (...seats: string[]) => ({ askHistory: seats.map((playerId) => ({ action: 'ASK', playerId })) })
// With the bid at Team A, the seats still to answer are P2 and P4. Once both are in the history,
// no seat is left to name and the text falls back to "opponent".
it.each([
  ['OPENING', { dealer: 'P4' }, 'Waiting for P1…'],
  ['FIRST_PHASE', { ...bidByA, ...withAskHistory('P2') }, 'Waiting for P4…'],
  ['FIRST_PHASE', { ...bidByA, ...withAskHistory('P2', 'P4') }, 'Waiting for opponent…'],
  ['HIGH_ASK_INITIAL', bidByA, 'High-ask window open — any eligible seat may call 120.'],
])('in %s with %j: %s', (phase, changes, waitingText) => {
  renderTable({ ...changes, askTimingWindow: { phase, deadlineMs: 1 } })
  expect(text('bid-waiting')).toBe(waitingText)
})
