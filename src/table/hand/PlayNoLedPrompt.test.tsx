// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import type { CardView, TableView } from '../../engine/view/tableView'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { PlayNoLedPrompt } from './PlayNoLedPrompt'
import { YourTurnHint } from './YourTurnHint'

afterEach(cleanup)

const club: CardView = { id: 'C-8', rank: '8', suit: 'clubs', legalToPlay: true }
const trumpCard: CardView = { id: 'S-J', rank: 'J', suit: 'spades', lockedTrump: true }
/**
 * The local player's hand shows who owns the trump, since the card and the suit are hidden here.
 */
const hiddenTrump: TableView['trump'] = { owner: 'P1', card: null, suit: null, mode: 'CLOSED', revealed: false }

// Each row holds the name, the led suit, the hand and a part of the expected prompt. With null no
// prompt may appear, and "Your turn" takes its place.
it.each([
  ['a player without the suit', 'hearts', [club], 'No ♥ — tap any card to send closed'],
  [
    'the owner of the trump',
    'hearts',
    [club, { ...trumpCard, legalToPlay: true }],
    'opens the trump, others go closed',
  ],
  ['the owner whose only trump is locked', 'spades', [club, { ...trumpCard, legalToPlay: false }], 'No other ♠ — your'],
  ['the owner whose last card it is', 'spades', [{ ...trumpCard, legalToPlay: true }], null],
] as const)('%s reads what can be played', (_, ledSuit, hand, text) => {
  const sample = PHASE_SAMPLE_STATES.get('PLAYING')
  if (!sample) throw new Error('no sample')
  // Makes it the local player's turn. Together with the empty toast, this leaves the led suit and
  // the hand to decide which note appears.
  const seats = sample.seats.map((seat) => ({ ...seat, isActive: seat.isLocalPlayer }))
  const view: TableView = {
    ...sample,
    phase: 'PLAYING',
    seats,
    ledSuit,
    hand: [...hand],
    trump: hiddenTrump,
    toast: null,
  }
  render(
    <>
      <PlayNoLedPrompt view={view} />
      <YourTurnHint view={view} />
    </>,
  )
  // The pattern finds each element that has text of its own. The prompt counts as two, the note
  // and its suit symbol, and "Your turn" counts as one.
  expect(screen.getAllByText(/./), 'one note at a time').toHaveLength(text ? 2 : 1)
  expect(screen.queryByTestId('play-no-led-prompt')?.textContent ?? null).toEqual(text && expect.stringContaining(text))
})
