// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { SeatId } from '../../engine/rules/seats'
import type { TableTrickCard } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { COLLECT_TARGETS } from '../stage/tableGeometry'
import { TrickArea } from './TrickArea'
import { TrickList } from './TrickList'

const card = { id: 'js', rank: 'J', suit: 'spades' } as const
/**
 * The owner's id doubles as the card's id, so that cards in one trick differ although all are the
 * jack of spades.
 */
const played = (ownerId: SeatId, visibility: TableTrickCard['visibility'] = 'VISIBLE'): TableTrickCard => ({
  ownerId,
  card: { ...card, id: ownerId },
  visibility,
})
/**
 * By default the trick is still being played: no winner and no pile to move to.
 */
const area = (trick: TableTrickCard[], otherProps: Partial<Parameters<typeof TrickArea>[0]> = {}) => (
  <TrickArea trick={trick} collectTo={null} dragDropActive={false} winnerOwnerId={null} {...otherProps} />
)
const stateOf = (seat: SeatId) => screen.getByTestId(`trick-slot-${seat}`).dataset.trickState

// This also runs after a failed test, so fake timers do not leak into the next one.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('cards count as landed some time after the last one was played', () => {
  vi.useFakeTimers()
  const { rerender } = render(area([played('P1')]))
  act(() => vi.advanceTimersByTime(200))
  rerender(area([played('P1'), played('P2')]))
  // P2's card came 200 ms after P1's and restarts the wait for both: 459 ms later P1's card has
  // lain for 659 ms and still counts as entering. One more millisecond lands them together.
  act(() => vi.advanceTimersByTime(459))
  expect([stateOf('P1'), stateOf('P2')]).toEqual(['entering', 'entering'])
  act(() => vi.advanceTimersByTime(1))
  expect([stateOf('P1'), stateOf('P2')]).toEqual(['landed', 'landed'])
})

it('highlights the winning card, then moves all cards to the pile', () => {
  const trick = [played('P1'), played('P2')]
  const { rerender } = render(area(trick, { winnerOwnerId: 'P2' }))
  expect([stateOf('P1'), stateOf('P2')]).toEqual(['complete', 'winner'])
  // The winner stays set here, which shows that collecting takes precedence over the winner's
  // highlight.
  rerender(area(trick, { winnerOwnerId: 'P2', collectTo: COLLECT_TARGETS.right }))
  expect([stateOf('P1'), stateOf('P2')]).toEqual(['collecting', 'collecting'])
  expect(screen.getByTestId('trick-landing-zone').dataset.zoneState).toBe('collecting')
})

it('only the owner of the hidden trump sees closed cards', () => {
  // Both seats get a peek, so its absence for P3 can only come from the card being revealed.
  const peeks = (['P2', 'P3'] as const).map((playerId) => ({ playerId, card, position: 'right' as const }))
  render(area([played('P2', 'CLOSED_UNREVEALED'), played('P3', 'CLOSED_REVEALED')], { privatePeeks: peeks }))
  expect(screen.queryByTestId('trick-private-peek-P2')).not.toBeNull()
  expect(screen.queryByTestId('trick-private-peek-P3')).toBeNull()
})

it('lists the trick and the next player for screen readers, without the names of closed cards', () => {
  const trick = [played('P1'), played('P2', 'CLOSED_UNREVEALED'), played('P3', 'CLOSED_REVEALED')]
  render(<TrickList phase="PLAYING" trick={trick} seats={PHASE_SAMPLE_STATES.get('PLAYING')?.seats ?? []} />)
  // The local player is listed as "You", so only the other names are taken from the sample.
  const names = PHASE_SAMPLE_STATES.get('PLAYING')?.seats.map((seat) => seat.name) ?? []
  expect(screen.getAllByRole('listitem').map((line) => line.textContent)).toEqual([
    'You: jack of spades',
    `${names[1]}: a closed card`,
    `${names[2]}: jack of spades`,
    'It is your turn',
  ])
})
