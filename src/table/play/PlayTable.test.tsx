// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS, type TABLE_PHASE, type TableView } from '../../engine/view/tableView'
import { HandOpeningCeremony } from '../cinematics/HandOpeningCeremony'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { PlayTable, type PlayTableProps } from './PlayTable'

// The tests move the clock themselves. Storage is emptied because one test expects that nothing at
// all was recorded.
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
// Unmounting comes first, so that the components clear their timers on the same fake clock that
// started them.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * The merge is shallow: a nested object in `changes`, such as `trump` or `bidUI`, replaces the
 * whole object of the sample.
 */
function sample(phase: TABLE_PHASE, changes: Partial<TableView> = {}): TableView {
  const state = PHASE_SAMPLE_STATES.get(phase)
  if (!state) throw new Error(phase)
  return { ...state, ...changes }
}

/**
 * `show` renders into the same mounted table, so the state kept between two views survives. A
 * second call of `openTable` starts without it. Nothing is recorded unless `props` overrides
 * `matchRecord`.
 */
function openTable(state: TableView, props: Partial<PlayTableProps> = {}) {
  const table = (next: TableView) => <PlayTable state={next} on={NOOP_TABLE_HANDLERS} matchRecord={null} {...props} />
  const { rerender, unmount } = render(table(state))
  return {
    show: (next: TableView) => rerender(table(next)),
    /** Moves the clock by `ms` and renders the table every 100 ms, as in a match with a running countdown. */
    wait: (ms: number, view: TableView) => {
      // Time passes in whole steps, so 250 would move the clock by 300 ms.
      for (let elapsedMs = 0; elapsedMs < ms; elapsedMs += 100) {
        act(() => vi.advanceTimersByTime(100))
        // The copy has equal contents but a new identity. A table that restarted its animations
        // for each new view object would fail the tests that wait.
        rerender(table({ ...view }))
      }
    },
    unmount,
  }
}

const isUp = (id: string) => screen.queryByTestId(id) !== null

it('shows the players and the dealer at the start of a match, but only the dealer for later hands', () => {
  const deal = sample('DEAL_FIRST_4')
  const { wait, show } = openTable(deal)
  // The checks are made 300, 1200 and 2600 ms after the start. The dealer's part starts late
  // because `HandOpening` delays it by `MATCH_BEGIN_MS - HAND_OPENING_MS`.
  wait(300, deal)
  expect([isUp('match-begin-cinematic'), isUp('hand-opening-ceremony')]).toEqual([true, false])
  wait(900, deal)
  expect([isUp('match-begin-cinematic'), isUp('hand-opening-ceremony')]).toEqual([true, true])
  expect(screen.getByTestId('hand-opening-ceremony').textContent).toContain('Milo deals')
  wait(1400, deal)
  expect([isUp('match-begin-cinematic'), isUp('hand-opening-ceremony')]).toEqual([false, false])

  // Leaving the deal and coming back counts as a later hand. The delay is then zero, so the dealer
  // is already shown after 300 ms and gone after 1700 ms.
  show(sample('INVALID_D4'))
  show(deal)
  wait(300, deal)
  expect([isUp('match-begin-cinematic'), isUp('hand-opening-ceremony')]).toEqual([false, true])
  wait(1400, deal)
  expect(isUp('hand-opening-ceremony')).toBe(false)
})

it('tells the player when they are the dealer', () => {
  render(<HandOpeningCeremony active dealerName="Kamala" dealerSeatPosition="bottom" />)
  expect(screen.getByTestId('hand-opening-ceremony').textContent).toContain('You deal')
  expect(screen.getByTestId('hand-opening-ceremony').textContent).not.toContain('deals')
})

it.each(['INVALID_D1', 'SCORECARD'] as const)(
  'keeps the focus at the hand until the next cards are dealt when the dialog of %s closes by itself',
  (phase) => {
    const dialog = sample(phase)
    // With an empty hand the fan is not rendered, so the focus needs another place to stay.
    const emptyHand = sample('DEAL_FIRST_4', { hand: [] })
    const { wait, show } = openTable(dialog)
    wait(300, dialog)
    expect(document.activeElement?.getAttribute('role')).toBe('dialog')
    // The dialog disappears together with the focused element. The focus has to be moved within
    // this render, as no time passes before the check.
    show(emptyHand)
    const place = document.activeElement ?? document.body
    expect(place.getAttribute('aria-label')).toBe('Your hand')
    // `fireEvent` returns false if a handler prevented the default action. Only Tab is held back;
    // Shift+Tab can still leave the place backwards.
    expect(fireEvent.keyDown(place, { key: 'Tab' }), 'Tab waits for the cards').toBe(false)
    expect(fireEvent.keyDown(place, { key: 'Tab', shiftKey: true })).toBe(true)

    const deal = sample('DEAL_FIRST_4')
    wait(300, deal)
    // The arrival of the cards does not move the focus. Tab works normally again, and the fan
    // follows in document order, so it is reached next.
    expect(document.activeElement).toBe(place)
    expect(fireEvent.keyDown(place, { key: 'Tab' })).toBe(true)
    expect(place.compareDocumentPosition(screen.getByTestId('hand-fan'))).toBe(Node.DOCUMENT_POSITION_FOLLOWING)
    const bidding = sample('FIRST_ASK_OPEN', { legalBidValues: [] })
    // Once the bidding starts, the focus moves into the fan without a key press.
    wait(300, bidding)
    expect(screen.getByTestId('hand-fan').contains(document.activeElement)).toBe(true)
  },
)

// The last column is the expected target on the stage. The flight starts at 647, 215 and its style
// holds the difference, so the target 466, 263 gives -181px and 48px.
it.each([
  ['the trick, when its owner plays it', 'P4', 'H-J', 'to-trick', [384, 215]],
  ['the hand of the player here', 'P1', 'S-J', 'to-hand', [466, 263]],
  ['the seat of another player', 'P3', 'S-J', 'to-hand', [466, 88]],
] as const)('flies the revealed trump to %s', (_, owner, id, kind, [x, y]) => {
  const playing = sample('PLAYING')
  const card = { id, rank: 'J', suit: id === 'H-J' ? 'hearts' : 'spades' } as const
  const revealedView = sample('PLAYING', { trump: { owner, card, suit: card.suit, mode: 'CLOSED', revealed: true } })
  // The table first has to be seen with the trump unrevealed, because the change to a revealed one
  // starts the flight.
  const { show, wait } = openTable(playing)
  expect(isUp('trump-reveal-flight')).toBe(false)
  show(revealedView)
  const flight = screen.getByTestId('trump-reveal-flight')
  expect(flight.dataset.flight).toBe(kind)
  expect(flight.style.getPropertyValue('--trf-to-dx')).toBe(`${x - 647}px`)
  expect(flight.style.getPropertyValue('--trf-to-dy')).toBe(`${y - 215}px`)
  // The flight and the cinematic follow each other: after 800 ms only the cinematic is left, and
  // after 1600 ms neither.
  wait(800, revealedView)
  expect([isUp('trump-reveal-flight'), isUp('trump-reveal-cinematic')]).toEqual([false, true])
  wait(800, revealedView)
  expect(isUp('trump-reveal-cinematic')).toBe(false)
  // Hiding and revealing the trump again must start the cinematic a second time, although the suit
  // is the same.
  show(playing)
  show(revealedView)
  expect(isUp('trump-reveal-cinematic')).toBe(true)
})

it('a bot comments on a trick at most once', () => {
  // P2 gets a name that equals the id of another seat. The bubble must still appear at the seat
  // with the id P2.
  const seats = sample('TRICK_PAUSE').seats.map((seat) => (seat.id === 'P2' ? { ...seat, name: 'P1' } : seat))
  const pause = sample('TRICK_PAUSE', { seats, trickWinner: { id: 'P2', trickNumber: 1 } })
  const { show, wait } = openTable(pause)
  expect(screen.getByTestId('seat-chat-bubble-P2').textContent).toBe('Look!')
  wait(2200, pause)
  expect(isUp('seat-chat-bubble-P2')).toBe(false)
  show(sample('PLAYING'))
  // This is the same trick again, with the same winner and number, so the comment must not be
  // repeated.
  show(pause)
  expect(isUp('seat-chat-bubble-P2')).toBe(false)
})

it('announces the messages of the other players, but not the own ones', () => {
  const playing = sample('PLAYING')
  // Every seat sends a message, including the local player's, which is the first seat and is cut
  // off by `slice(1)` in the expected list.
  const seatChats = playing.seats.map(({ id }) => ({ playerId: id, text: `from ${id}`, key: id }))
  const { wait } = openTable(playing, { seatChats })
  wait(200, playing)
  const announcements = Array.from(screen.getByTestId('message-words').children, ({ textContent }) => textContent)
  expect(announcements).toEqual(playing.seats.slice(1).map(({ id, name }) => `${name}: from ${id}`))
})

it('clears all timers, and records nothing without a match', () => {
  const { show, unmount } = openTable(sample('DEAL_FIRST_4'))
  // One table goes through all sample phases without waiting, so timers started by any of them can
  // still be pending when it unmounts.
  for (const phase of PHASE_SAMPLE_STATES.keys()) show(sample(phase))
  unmount()
  // CSS animations move the cards, so no timers may be running.
  vi.advanceTimersByTime(300)
  expect(vi.getTimerCount()).toBe(0)
  expect(localStorage.length).toBe(0)
})

it('a seat is active only while its player has to act, and the local player also gets a text', () => {
  const playing = sample('PLAYING', { toast: null })
  const { wait } = openTable(playing)
  const isInTurn = () => screen.getByTestId('player-seat-P1').dataset.active === '1'
  expect([isInTurn(), isUp('your-turn-note')]).toEqual([true, true])
  // Only the phase changes here, and the seats keep their `isActive` values. The highlight must
  // therefore depend on the phase too.
  wait(300, { ...playing, phase: 'TRICK_PAUSE' })
  expect([isInTurn(), isUp('your-turn-note')]).toEqual([false, false])
})

it('reports a bid that the timer made, but not one that the player made', () => {
  // Notices about the timer need a `matchRecord` other than null, so these tests pass one.
  const biddingView = sample('FIRST_ASK_OPEN', { toast: null, phaseTimerSeconds: 1 })
  const currentBid = { bidder: 'P1', team: 'A', value: 60, phase: 'FIRST' } as const
  const after = sample('FIRST_OUTBID', { toast: null, currentBid })
  const toast = () => screen.queryByTestId('toast')?.textContent
  const { show, unmount } = openTable(biddingView, { matchRecord: { mode: 'quickplay' } })
  // The bid of 60 appears without any click before it, so it is attributed to the timer.
  show(after)
  expect(toast()).toBe('Time was up: 60 was bid for you')
  act(() => vi.advanceTimersByTime(4000))
  expect(toast()).toBeUndefined()
  unmount()

  const pickedTrump = { id: 'H-J', rank: 'J', suit: 'hearts' } as const
  // A value and a trump card are both chosen, so the bid can be confirmed whether or not the rules
  // ask for a trump card with it.
  const bidUI = { isLocalActive: true, canPass: false, selectedValue: 60, pickedTrump }
  const second = openTable({ ...biddingView, bidUI }, { matchRecord: { mode: 'quickplay' } })
  // The bid panel is deferred by two frames, so its button does not exist right after the first
  // render.
  second.wait(300, { ...biddingView, bidUI })
  act(() => screen.getByTestId('confirm-bid').click())
  second.show(after)
  expect(toast()).toBeUndefined()
})

it('reports a pass that the timer made, unless the player passed or somebody else bid', () => {
  const passing = { toast: null, phaseTimerSeconds: 1, bidUI: { isLocalActive: true, canPass: true } }
  const biddingView = sample('FIRST_OUTBID', passing)
  // The current bid stays the same while the phase moves on, which is how a pass looks in the
  // view.
  const next = sample('HIGH_ASK_INITIAL', { ...passing, currentBid: biddingView.currentBid })
  const [bidder, value] = ['P2', 90] as const
  const outbid = { ...biddingView, bidUI: undefined, currentBid: { bidder, value, team: 'B', phase: 'FIRST' } as const }
  const toast = () => screen.queryByTestId('toast')?.textContent
  const { show, wait, unmount } = openTable(biddingView, { matchRecord: { mode: 'quickplay' } })
  // Here the bid changes, but its bidder is P2, so it says nothing about the local player.
  show(outbid)
  expect(toast()).toBeUndefined()
  show(biddingView)
  wait(300, biddingView)
  act(() => screen.getByTestId('pass-bid').click())
  show(next)
  expect(toast()).toBeUndefined()
  unmount()

  // A new table has no memory of the click on the pass button, so the same change of view is now
  // reported.
  openTable(biddingView, { matchRecord: { mode: 'quickplay' } }).show(next)
  expect(toast()).toBe('Time was up: you passed')
})

it('reports a card that the timer played, also if the player’s own card was too late', () => {
  const sampled = sample('PLAYING')
  // All cards are made playable, so that the tap is accepted whatever the sample allows.
  const hand = sampled.hand.map((card) => ({ ...card, legalToPlay: true }))
  const [tapped, other] = hand
  const playingView = { ...sampled, toast: null, phaseTimerSeconds: 1, hand }
  // Both rounds tap the first card. In the first round that card is played, in the second the
  // other one, as if the tap had come too late.
  const notices = [tapped, other].map((playedCard) => {
    const { show, wait, unmount } = openTable(playingView, { matchRecord: { mode: 'quickplay' } })
    wait(300, playingView)
    act(() => screen.getByTestId(`hand-hit-${tapped.id}`).click())
    show({
      ...playingView,
      seats: playingView.seats.map((seat) => ({ ...seat, isActive: seat.id === 'P2' })),
      hand: hand.filter((card) => card !== playedCard).map((card) => ({ ...card, legalToPlay: false })),
      trick: [...playingView.trick, { ownerId: 'P1', card: playedCard, visibility: 'VISIBLE' }],
    })
    // The text is read before unmounting, which removes the toast.
    const text = screen.queryByTestId('toast')?.textContent
    unmount()
    return text
  })
  expect(notices).toEqual([undefined, 'Time was up: a card was played'])
})
