// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { PreviewAvatar } from './PreviewAvatar'
import { PreviewBidPanel } from './PreviewBidPanel'
import { PreviewHandFan } from './PreviewHandFan'
import { PreviewSeat } from './PreviewSeat'
import { previewFanLayout, previewSuitOrder } from './previewCards'
import { PREVIEW_PLAYERS, PREVIEW_SAMPLE_HAND } from './previewPlayers'

// Each render adds to the same document, and a lookup by test id throws when it matches twice, so
// the tree has to go before the next test.
afterEach(cleanup)

/**
 * Reads the labels of the fan's children in DOM order, so the tests can compare the sorted order
 * without relying on the index in a test id.
 */
const cardsShown = () =>
  [...screen.getByTestId('v304-hand-fan').children].map((card) => card.getAttribute('aria-label'))

describe('hand fan', () => {
  test('is highest in the middle, and a single card is not rotated', () => {
    const { width, positions } = previewFanLayout(8)
    // Two cards further means 105 to the right, so one step is 52.5. Seven steps plus the 150 of a
    // single card give 7 × 52.5 + 150 = 517.5.
    expect(width).toBe(517.5)
    expect(positions[0]).toEqual({ left: 0, turn: -9, rise: 0 })
    // The turns are spread evenly from -9 to 9 over seven gaps: -9 + 2 × 18 / 7 is about -3.857,
    // which is rounded to two decimals.
    expect(positions[2]).toEqual({ left: 105, turn: -3.86, rise: 9.8 })
    expect(positions[7]).toMatchObject({ turn: 9, rise: 0 })
    expect(previewFanLayout(1)).toMatchObject({ width: 150, positions: [{ left: 0, turn: 0, rise: 0 }] })
    expect(previewFanLayout(0).width).toBe(0)
  })

  test('a revealed trump is highlighted on the right; a hidden one does not change the order', () => {
    expect(previewSuitOrder('H', true)).toEqual(['D', 'C', 'S', 'H'])
    expect(previewSuitOrder('H', false)).toEqual(['D', 'C', 'H', 'S'])
    const { rerender } = render(<PreviewHandFan cards={PREVIEW_SAMPLE_HAND} trumpSuit="H" trumpRevealed />)
    expect(cardsShown().slice(-2)).toEqual(['8♥', 'A♥'])
    // The number in the test id is the card's index in the hand that was passed in, not its place
    // in the fan. The 8♥ has index 6 although it is fourth in the order expected below.
    expect(screen.getByTestId('v304-fan-card-6').dataset.trump).toBe('true')
    rerender(<PreviewHandFan cards={PREVIEW_SAMPLE_HAND} trumpSuit="H" />)
    expect(cardsShown()).toEqual(['7♦', 'K♦', '10♣', '8♥', 'A♥', 'Q♠', '9♠', 'J♠'])
    expect(screen.getByTestId('v304-fan-card-6').dataset.trump).toBe('false')
  })

  test('a click reports the index of the card; unplayable cards do not react', () => {
    const onCardClick = vi.fn()
    render(<PreviewHandFan cards={PREVIEW_SAMPLE_HAND} playableIndices={[2, 6]} onCardClick={onCardClick} />)
    fireEvent.click(screen.getByTestId('v304-fan-card-6'))
    // Card 0 is not in the playable indices. Comparing the whole call list shows both that this
    // click was ignored and that the other one was reported once.
    fireEvent.click(screen.getByTestId('v304-fan-card-0'))
    expect(onCardClick.mock.calls).toEqual([[6, { rank: '8', suit: 'H' }]])
  })
})

test('a seat shows at most six closed cards, and the actual number as text', () => {
  const [, top] = PREVIEW_PLAYERS
  const { container, rerender } = render(<PreviewSeat {...top} cardCount={8} />)
  const backs = () => container.querySelectorAll('[data-card-state="closed"]').length
  expect(backs()).toBe(6)
  expect(container.querySelector('[data-count="8"]')).not.toBeNull()
  rerender(<PreviewSeat {...top} cardCount={0} />)
  expect(backs()).toBe(0)
})

test('the countdown ring turns red below 30 % of the time', () => {
  // Exactly 0.3 still counts as enough time, so the limit is tested on both sides with 0.3 and
  // 0.29.
  const { container, rerender } = render(<PreviewAvatar initial="J" timerFraction={0.3} />)
  const colour = () => container.querySelector('.vp-avatar__time')?.getAttribute('stroke')
  expect(colour()).toBe('#f4d47c')
  rerender(<PreviewAvatar initial="J" timerFraction={0.29} />)
  expect(colour()).toBe('#ff5544')
  rerender(<PreviewAvatar initial="J" />)
  // Without a fraction there is no ring at all. A ring that merely lacked a stroke would give null
  // instead of undefined.
  expect(colour()).toBeUndefined()
})

test('a bid can be confirmed once a value is selected, and the countdown is urgent from ten seconds', () => {
  const bid = { activeSeat: 'Jonas', highestBid: 70, highestBidder: 'Selena', values: [80, 90] }
  const confirm = () => screen.getByRole<HTMLButtonElement>('button', { name: /Confirm/ })
  const onSelect = vi.fn()
  const { rerender } = render(<PreviewBidPanel {...bid} secondsLeft={10} onSelect={onSelect} />)
  expect([confirm().textContent, confirm().disabled]).toEqual(['Confirm bid —', true])
  expect(screen.getByText('⏱ 0:10').dataset.urgent).toBe('true')
  fireEvent.click(screen.getByTestId('v304-bid-chip-90'))
  expect(onSelect).toHaveBeenCalledWith(90)
  // The test passes the selection in itself, since the earlier click was only checked for the
  // value it reported. Eleven seconds is the first value that is not urgent.
  rerender(<PreviewBidPanel {...bid} secondsLeft={11} selectedValue={90} trumpGlyph="♣" />)
  expect([confirm().textContent, confirm().disabled]).toEqual(['Confirm bid 90 ♣', false])
  expect(screen.getByText('⏱ 0:11').dataset.urgent).toBe('false')
})
