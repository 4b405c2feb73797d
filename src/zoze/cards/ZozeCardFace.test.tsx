// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { ZozeCardFace } from './ZozeCardFace'

afterEach(cleanup)

const TEN_OF_HEARTS = { suit: 'hearts', rank: '10', id: 'hearts-10' } as const

test('a card is a button only if it can be played, and one click plays it once', () => {
  const onClick = vi.fn()
  const { rerender } = render(<ZozeCardFace card={TEN_OF_HEARTS} onClick={onClick} />)
  const button = screen.getByRole('button', { name: '10 of hearts' })
  // `fireEvent` returns false if a handler cancels the event, so this line also proves that Enter
  // is cancelled.
  expect(fireEvent.keyDown(button, { key: 'Enter' })).toBe(false)
  fireEvent.keyDown(button, { key: 'Enter', repeat: true })
  fireEvent.keyDown(button, { key: ' ' })
  fireEvent.keyDown(button, { key: 'a' })
  fireEvent.click(button)
  // The three calls come from the first Enter, the space key and the click. The repeated Enter of
  // a held key and the letter add none.
  expect(onClick).toHaveBeenCalledTimes(3)
  rerender(<ZozeCardFace card={TEN_OF_HEARTS} />)
  expect(screen.queryByRole('button')).toBeNull()
  // The text follows the drawing order: corner rank, small glyph, large glyph, rotated rank.
  expect(screen.getByRole('img', { name: '10 of hearts' }).textContent).toBe('10♥♥10')
})

test('without a card the back is shown, without an accessible name', () => {
  render(<ZozeCardFace />)
  expect(screen.getByRole('img', { name: 'Card' }).textContent).toBe('')
})
