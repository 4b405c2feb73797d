// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CardView } from '../../engine/view/tableView'
import { afterFrame } from '../../shell/hooks/afterFrame'
import { HandZone } from './HandZone'

/**
 * The jack and the nine can be played, the ace cannot. The ace's id is the key under which the
 * table helper below passes its explanation.
 */
const JACK: CardView = { id: 'js', rank: 'J', suit: 'spades', legalToPlay: true }
const NINE: CardView = { id: '9s', rank: '9', suit: 'spades', legalToPlay: true }
const ACE: CardView = { id: 'ah', rank: 'A', suit: 'hearts', legalToPlay: false }

/**
 * The test DOM has no layout, so these boxes supply it. The trick area covers x from 304 to 628
 * and y from 124 to 306, and the coordinates in the tests are chosen against those edges.
 */
const BOXES: Record<string, DOMRect> = {
  'pt-artboard': new DOMRect(0, 0, 932, 430),
  'pt-trick-area': new DOMRect(304, 124, 324, 182),
}

const onPlayCard = vi.fn()
const onPickTrump = vi.fn()
const onDragOverChange = vi.fn()

/**
 * The two outer class names are the keys of BOXES, so they must stay exactly as they are there.
 * The other props are spread last and can therefore replace any default, such as the active turn.
 */
function table(cards: readonly CardView[], otherProps: Partial<Parameters<typeof HandZone>[0]> = {}) {
  return (
    <div className="pt-artboard">
      <div className="pt-trick-area" />
      <HandZone
        cards={cards}
        dealing={false}
        isMyTurnActive
        onPlayCard={onPlayCard}
        onPickTrump={onPickTrump}
        onDragOverChange={onDragOverChange}
        unplayableReasons={{ ah: 'Follow suit: play a ♠' }}
        {...otherProps}
      />
    </div>
  )
}

const frameShown = () => new Promise<void>((resolve) => afterFrame(resolve))
const hit = (id: string) => screen.getByTestId(`hand-hit-${id}`)
const pointerAt = (clientX: number, clientY: number, pointerId = 1) => ({ clientX, clientY, pointerId, button: 0 })

/**
 * Every press starts at (400, 350), so the distance that counts as a tap or a drag is measured
 * from there.
 */
function dragTo(id: string, x: number, y: number) {
  fireEvent.pointerDown(hit(id), pointerAt(400, 350))
  fireEvent.pointerMove(hit(id), pointerAt(x, y))
}

/**
 * A browser sends a click after the pointer is released, but fireEvent does not. The helper sends
 * it itself, so that a drop which played the card twice would be noticed.
 */
function drop(id: string, x: number, y: number) {
  dragTo(id, x, y)
  fireEvent.pointerUp(hit(id), pointerAt(x, y))
  fireEvent.click(hit(id))
}

beforeEach(() => {
  // A click within a short time after a drag is ignored. A clock that stands still makes that independent of the machine's
  // speed.
  vi.setSystemTime(Date.now())
  // It is a function and not an arrow function, because it needs the measured element as its
  // "this". An element whose whole class name is not in BOXES gets a box of 106 by 148 px.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    return BOXES[this.className] ?? new DOMRect(400, 280, 106, 148)
  })
})

// The three callbacks are shared by all tests, and many tests compare the complete list of calls.
// Without the reset, calls from an earlier test would be counted too.
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
  for (const spy of [onPlayCard, onPickTrump, onDragOverChange]) spy.mockReset()
})

// With the press at x 400, a move to 408 is 8 px and still a tap, while 409 is 9 px and a drag
// that ends outside the trick area. The point (628, 306) is the area's bottom right corner, which
// counts as inside.
it.each([
  { what: 'a press that hardly moves is a tap', x: 408, y: 350, plays: 1 },
  { what: 'a card let go beside the trick comes back, and its click plays nothing', x: 409, y: 350, plays: 0 },
  { what: 'a card is played on the very edge of the trick, once', x: 628, y: 306, plays: 1 },
])('$what', ({ x, y, plays }) => {
  render(table([JACK, NINE]))
  drop('js', x, y)
  // The expected list is empty for 0 plays and holds one call with the jack for 1, so both the
  // number of calls and the card are checked.
  expect(onPlayCard.mock.calls).toEqual(Array(plays).fill([JACK]))
  expect(screen.getByTestId('hand-card-js').dataset.dragState).toBeUndefined()
})

it('the second half of a double tap shows no explanation, a later tap does', () => {
  // The tap on the jack happens at 1000 ms. The tap on the ace at 1200 follows 200 ms later and
  // counts as the second half of a double tap. The one at 1600 is far enough away to show the
  // reason.
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000)
  render(table([JACK, ACE]))
  fireEvent.click(hit('js'))
  now.mockReturnValue(1200)
  fireEvent.click(hit('ah'))
  expect(screen.queryByTestId('hand-refusal')).toBeNull()
  now.mockReturnValue(1600)
  fireEvent.click(hit('ah'))
  expect(screen.getByTestId('hand-refusal').textContent).toBe('Follow suit: play a ♠')
})

// The first drop ends at x 100, left of the trick area, and its click is ignored. The second is a
// press without movement, so the ignoring must not carry over to the next card.
it('accepts the next tap after a drag', () => {
  render(table([JACK, NINE]))
  drop('js', 100, 350)
  drop('9s', 400, 350)
  expect(onPlayCard.mock.calls).toEqual([[NINE]])
})

// The callback reports changes only: enter, leave, enter, and then the cancel, which counts as
// leaving. A cancelled drag plays nothing, even above the trick area.
it('reports when a dragged card enters and leaves the trick area', () => {
  render(table([JACK, NINE]))
  dragTo('js', 450, 200)
  expect(screen.getByTestId('hand-card-js').dataset.dragState).toBe('over-drop')
  fireEvent.pointerMove(hit('js'), pointerAt(100, 200))
  expect(screen.getByTestId('hand-card-js').dataset.dragState).toBe('dragging')
  fireEvent.pointerMove(hit('js'), pointerAt(450, 200))
  fireEvent.pointerCancel(hit('js'), pointerAt(450, 200))
  expect(onDragOverChange.mock.calls).toEqual([[true], [false], [true], [false]])
  expect(onPlayCard).not.toHaveBeenCalled()
})

// The jack leaves the hand without a pointer event. The drag must still report that it has left
// the trick area, and must not block the following drag of the nine.
it('ends the drag when the turn timer plays the dragged card', () => {
  const { rerender } = render(table([JACK, NINE]))
  dragTo('js', 450, 200)
  rerender(table([NINE]))
  expect(onDragOverChange).toHaveBeenLastCalledWith(false)
  drop('9s', 450, 200)
  expect(onPlayCard.mock.calls).toEqual([[NINE]])
})

it('drags only one card at a time', () => {
  render(table([JACK, NINE]))
  dragTo('js', 450, 200)
  // Pointer 2 stands for a second finger. Its whole gesture over the trick area is ignored, and
  // the jack stays the dragged card.
  fireEvent.pointerDown(hit('9s'), pointerAt(400, 350, 2))
  fireEvent.pointerMove(hit('9s'), pointerAt(450, 200, 2))
  fireEvent.pointerUp(hit('9s'), pointerAt(450, 200, 2))
  expect(onPlayCard).not.toHaveBeenCalled()
  expect(screen.getByTestId('hand-card-js').dataset.dragState).toBe('over-drop')
})

it('shows why a card cannot be played, and does not play it', () => {
  render(table([JACK, ACE]))
  const ace = screen.getByTestId('hand-card-ah')
  expect([ace.tabIndex, ace.getAttribute('aria-disabled'), ace.dataset.cardState]).toEqual([0, 'true', 'illegal'])
  drop('ah', 450, 200)
  expect(screen.getByTestId('hand-refusal').textContent).toBe('Follow suit: play a ♠')
  expect(onPlayCard).not.toHaveBeenCalled()
})

// No time passes between the tap and the new props, so it is the changed hand that removes the
// bubble and not the bubble's own timer.
it('hides the explanation when it is no longer true', () => {
  const unplayableCard = { ...JACK, legalToPlay: false }
  const { rerender } = render(table([unplayableCard], { unplayableReasons: { js: 'Wait for Pavi' } }))
  fireEvent.click(hit('js'))
  expect(screen.getByTestId('hand-refusal').textContent).toBe('Wait for Pavi')
  rerender(table([JACK], { unplayableReasons: {} }))
  expect(screen.queryByTestId('hand-refusal')).toBeNull()
})

it('the arrow keys move through the whole hand, and the space bar plays a card unless the player uses the mouse', () => {
  render(table([JACK, ACE, NINE]))
  const jack = screen.getByTestId('hand-card-js')
  jack.focus()
  // A press with the pointer makes the hand ignore the space bar, although the jack has the focus.
  // The next arrow key makes the space bar work again. The arrows also stop at the ace, which
  // cannot be played.
  fireEvent.pointerDown(document.body)
  fireEvent.keyDown(jack, { key: ' ' })
  expect(onPlayCard).not.toHaveBeenCalled()
  fireEvent.keyDown(jack, { key: 'ArrowRight' })
  expect(document.activeElement).toBe(screen.getByTestId('hand-card-ah'))
  fireEvent.keyDown(screen.getByTestId('hand-card-ah'), { key: 'ArrowLeft' })
  // fireEvent returns false when the handler has prevented the default action, which for the space
  // bar would be scrolling the page.
  expect(fireEvent.keyDown(jack, { key: ' ' })).toBe(false)
  expect(onPlayCard.mock.calls).toEqual([[JACK]])
})

// It is nobody's turn here, so HandZone requests no focus and the focus has to be kept in another
// way. The jack takes over the nine's place. Later it gets the focus back from the removed button,
// although the ace comes first.
it('keeps the focus in the hand when the focused card or button disappears', () => {
  const hand = (cards: readonly CardView[], hasButton: boolean) => (
    <>
      {hasButton && <button type="button">Confirm</button>}
      {table(cards, { isMyTurnActive: false })}
    </>
  )
  const { rerender } = render(hand([ACE, NINE, JACK], true))
  screen.getByTestId('hand-card-9s').focus()
  rerender(hand([ACE, JACK], true))
  expect(document.activeElement).toBe(screen.getByTestId('hand-card-js'))
  screen.getByText('Confirm').focus()
  rerender(hand([ACE, JACK], false))
  expect(document.activeElement).toBe(screen.getByTestId('hand-card-js'))
})

it('moves the focus to the hand at the start of a turn, also after a press with the mouse, but not while the player is typing', async () => {
  const hand = (isTurn: boolean) => (
    <>
      <input aria-label="Chat" />
      {table([ACE, JACK], { isMyTurnActive: isTurn })}
    </>
  )
  const { rerender } = render(hand(false))
  // Going from false to true starts a new turn each time. The focus is read only after a frame,
  // because it may not have moved before. The jack is expected, since the ace in front of it
  // cannot be played.
  const begin = async () => {
    rerender(hand(false))
    rerender(hand(true))
    await frameShown()
    return document.activeElement
  }
  fireEvent.keyDown(document.body, { key: 'Tab' })
  expect(await begin()).toBe(screen.getByTestId('hand-card-js'))
  const chat = screen.getByLabelText('Chat')
  chat.focus()
  expect(await begin()).toBe(chat)
  chat.blur()
  // A screen reader presses buttons like a mouse.
  fireEvent.pointerDown(document.body)
  expect(await begin()).toBe(screen.getByTestId('hand-card-js'))
})

it('keeps the focus on the card that the player has chosen, and ignores keys that were meant for another control', async () => {
  const hand = (isTurn: boolean, cards: readonly CardView[]) => table(cards, { isMyTurnActive: isTurn })
  const unplayableCards = [JACK, NINE].map((card) => ({ ...card, legalToPlay: false }))
  // A whole number has no rounding errors, which could turn the 350 ms below into 349.99.
  const beganAtMs = Math.ceil(performance.now()) + 1000
  const now = vi.spyOn(performance, 'now').mockReturnValue(beganAtMs)
  const { rerender } = render(hand(false, unplayableCards))
  // The clock is frozen, so Enter arrives 0 ms after the focus has moved. If the nine is playable
  // it keeps the focus and is played at once.
  const begin = async (cards: readonly CardView[]) => {
    rerender(hand(false, unplayableCards))
    screen.getByTestId('hand-card-9s').focus()
    rerender(hand(true, cards))
    await frameShown()
    if (document.activeElement) fireEvent.keyDown(document.activeElement, { key: 'Enter' })
    return document.activeElement
  }
  fireEvent.keyDown(document.body, { key: 'Tab' })
  expect(await begin([JACK, NINE])).toBe(screen.getByTestId('hand-card-9s'))
  expect(onPlayCard.mock.calls).toEqual([[NINE]])
  // Only the jack can be played now. The focus moves from the nine to the jack, and the key press is ignored.
  expect(await begin([JACK, unplayableCards[1]])).toBe(screen.getByTestId('hand-card-js'))
  // The Enter that reached the jack was meant for the nine, so the count is still one. The same
  // key is accepted 350 ms later.
  expect(onPlayCard).toHaveBeenCalledOnce()
  now.mockReturnValue(beganAtMs + 350)
  fireEvent.keyDown(screen.getByTestId('hand-card-js'), { key: 'Enter' })
  expect(onPlayCard).toHaveBeenLastCalledWith(JACK)
})

it('returns the focus from the table’s buttons to the hand after a while', () => {
  // The fake timers must be in place before the first render, so that the timers of the hand use
  // them. The button still has the focus after 900 ms, and the hand has it after 1100 ms.
  vi.useFakeTimers()
  const hand = (isTurn: boolean) => (
    <>
      <button type="button">Mute</button>
      {table([JACK], { isMyTurnActive: isTurn })}
    </>
  )
  const { rerender } = render(hand(false))
  const mute = screen.getByText('Mute')
  mute.focus()
  fireEvent.keyDown(mute, { key: 'Enter' })
  rerender(hand(true))
  vi.advanceTimersByTime(900)
  expect(document.activeElement).toBe(mute)
  vi.advanceTimersByTime(200)
  expect(document.activeElement).toBe(screen.getByTestId('hand-card-js'))
})

// The field is disabled but not removed, and the jack is playable in an active turn. Even so, the
// hand must not take the focus.
it('leaves the focus in the chat while the page reconnects, so that typed keys do not play a card', () => {
  const chatAndHand = (isConnected: boolean) => (
    <>
      <form>
        <input disabled={!isConnected} />
      </form>
      {table([JACK])}
    </>
  )
  const { rerender } = render(chatAndHand(true))
  screen.getByRole('textbox').focus()
  rerender(chatAndHand(false))
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
})

it('any card can be selected as trump while one is required, and none can be dragged', () => {
  // Removing the field leaves cards that are neither playable nor unplayable. The move to the
  // trick area starts no drag, so the click that follows still picks the ace.
  const hand = [JACK, ACE].map(({ legalToPlay: _, ...card }) => card)
  render(table(hand, { pickingTrump: true, isMyTurnActive: false, selectedId: 'js' }))
  expect(screen.getByTestId('hand-card-ah').dataset.cardState).toBe('pending')
  expect(screen.getByTestId('hand-card-js').dataset.cardState).toBe('selected')
  drop('ah', 450, 200)
  expect(onPickTrump.mock.calls).toEqual([[hand[1]]])
  expect(onPlayCard).not.toHaveBeenCalled()
})
