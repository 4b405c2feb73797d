// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type CardView, NOOP_TABLE_HANDLERS, type TableBid, type TableView } from '../../engine/view/tableView'
import { bidPanelTitle } from '../../table/panels/bidPanelTitle'
import { PlayTable, type PlayTableProps } from '../../table/play/PlayTable'
import { PHASE_SAMPLE_STATES } from '../../table/samples/phaseSamples'
import { KESTANI_TABLE_PROFILE } from './kestaniTableProfile'

// The fake clock must be in place before a table is rendered, or its timers would run in real
// time.
beforeEach(() => void vi.useFakeTimers())
// The table is unmounted while the clock is still fake, so timers cleared on unmount belong to the
// clock that created them.
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/** Returns an element of a panel. Panels are rendered a few frames after the cards. */
function elementText(id: string) {
  // Each step has its own `act`, so React can render and schedule the next frame before the clock
  // moves again. Four steps of 40 ms make 160 ms.
  for (let frame = 0; frame < 4; frame++) act(() => vi.advanceTimersByTime(40))
  return screen.getByTestId(id)
}

/**
 * The two cards differ in suit, so the chosen card alone decides which trump the dialog must name.
 */
const HAND: readonly CardView[] = [
  { id: 'spades-J', rank: 'J', suit: 'spades' },
  { id: 'hearts-9', rank: '9', suit: 'hearts' },
]

/**
 * The phase follows from the value: 17 gives `FIRST` and 21 gives `HIGH`. The bidder is P1 of team
 * A in both cases.
 */
const bidOf = (value: number): TableBid => ({ bidder: 'P1', team: 'A', value, phase: value > 20 ? 'HIGH' : 'FIRST' })

/**
 * Builds a table from a shared sample in which the trump is still to be chosen. `changes` comes
 * after the fixed hand and empty trump, and `props` after the default props, so a test can
 * override each of them.
 */
function table(changes: Partial<TableView>, props: Partial<PlayTableProps> = {}) {
  const sample = PHASE_SAMPLE_STATES.get('OPEN_CLOSED_DECISION')
  if (!sample) throw new Error('no sample')
  const state = { ...sample, hand: HAND, trump: null, ...changes }
  return (
    <PlayTable
      state={state}
      on={NOOP_TABLE_HANDLERS}
      ruleProfile={KESTANI_TABLE_PROFILE}
      matchRecord={null}
      {...props}
    />
  )
}

it('lets the bidder choose the trump card from the hand while the dialog is open', () => {
  const onSelectTrumpCard = vi.fn()
  const on = { ...NOOP_TABLE_HANDLERS, onSelectTrumpCard }
  const choosing = { currentBid: bidOf(17), trumpPickCandidates: HAND }
  const { rerender } = render(table(choosing, { on }))
  const modal = elementText('open-closed-modal')
  expect(modal.textContent).toContain('Tap the card whose suit becomes trump')
  // The cards lie outside the dialog and must stay usable, so it may not declare itself modal.
  expect(modal.getAttribute('aria-modal')).toBe('false')
  // One card is chosen with the pointer and the other with the keyboard; both ways must reach the
  // same handler, in this order.
  fireEvent.click(screen.getByTestId('hand-hit-hearts-9'))
  fireEvent.keyDown(screen.getByTestId('hand-card-spades-J'), { key: 'Enter' })
  expect(onSelectTrumpCard.mock.calls.map(([card]) => card.id)).toEqual(['hearts-9', 'spades-J'])

  // The handler is a mock, so no choice is stored. The new props play the part of the game and
  // mark the nine as locked.
  rerender(table({ ...choosing, hand: [HAND[0], { ...HAND[1], lockedTrump: true }] }, { on }))
  expect(screen.getByTestId('hand-card-hearts-9').dataset.cardState).toBe('selected')
  expect(screen.getByTestId('trump-pick-instruction').textContent).toContain('Hearts will be trump')
})

// An open trump needs both a bid above 20 and the permission of the rules. The first row has the
// permission but a bid of 19, the second has the bid but no permission, and only the third has
// both.
it.each([
  { bid: 19, mayOpen: true, title: 'Lock the hidden trump', line: 'Bids 16–19 keep the trump hidden. 7 s to confirm.' },
  {
    bid: 21,
    mayOpen: false,
    title: 'Lock the hidden trump',
    line: 'Only the first bidder may open the trump. 7 s to confirm.',
  },
  {
    bid: 21,
    mayOpen: true,
    title: 'How do you want to play your trump?',
    line: 'Closed is default. 7 s to choose.',
  },
])('offers an open trump on a bid of $bid if the rules allow it: $mayOpen', ({ bid, mayOpen, title, line }) => {
  render(table({ currentBid: bidOf(bid), trumpPickCandidates: HAND }, { openTrumpAllowed: mayOpen }))
  const modal = elementText('open-closed-modal')
  expect(modal.textContent).toContain(title)
  expect(modal.textContent).toContain(line)
  const isOffered = bid > 20 && mayOpen
  // Data attributes hold strings, so the first value is compared with 'true' or 'false', the
  // second with a boolean.
  expect([modal.dataset.openAllowed, screen.queryByTestId('tcp-open') !== null]).toEqual([`${isOffered}`, isOffered])
})

it('asks a player who has no bid left to pass, without a warning', () => {
  // The spy is set before rendering, so it also records warnings from the first render.
  const warn = vi.spyOn(console, 'warn')
  const bidUI = { isLocalActive: true, canPass: true }
  // It is the player's turn, but no value is legal, so passing is the only move left and its
  // button must be enabled.
  render(table({ phase: 'HIGH_ASK_INITIAL', currentBid: bidOf(17), legalBidValues: [], bidUI }))
  const panelText = elementText('bid-panel-empty-fallback').textContent
  expect(panelText).toContain('Your team holds the bid')
  expect(panelText).toContain('tap Pass')
  expect(screen.getByTestId<HTMLButtonElement>('pass-bid').disabled).toBe(false)
  expect(warn).not.toHaveBeenCalled()
})

// The lowest value decides the word: 16 or 21 opens an auction with Bid or Ask, a higher one gives
// Overbid or Counter. The range shows only the first and last value, so 21, 22 and 28 become
// 21–28, and a single value stands alone.
it.each([
  [true, [16, 17, 18, 19], 'Bid 16–19'],
  [true, [19], 'Overbid 19'],
  [false, [21, 22, 28], 'Ask 21–28'],
  [false, [22, 28], 'Counter 22–28'],
  [false, [28], 'Counter 28'],
])('shows the title of the bid panel: on four cards %s, values %j', (isFirst, values, title) => {
  expect(bidPanelTitle(isFirst, values, KESTANI_TABLE_PROFILE)).toBe(title)
})
