// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { switchMotionOff } from '../../../shell/hooks/useMediaQuery'
import { HeroSlideshow } from './HeroSlideshow'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  // Unmount first, while the fake timers are still installed, so that the component clears its
  // timer on the same clock that created it.
  cleanup()
  switchMotionOff(false)
  vi.useRealTimers()
})

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const displayedIndex = () => screen.getAllByRole('tab').findIndex((dot) => dot.getAttribute('aria-selected') === 'true')
const press = (name: string) => fireEvent.click(screen.getByTestId(`hero-slideshow-${name}`))

test('slides advance a full interval after each change, and pause while the pointer is over them', () => {
  render(<HeroSlideshow />)
  pass(4000)
  expect(displayedIndex()).toBe(1)
  // Three seconds of the second interval pass before the clicks. Two steps back lead from 1 over 0
  // to 6, and the next change comes 4000 ms after the last click, not after the remaining 1000.
  pass(3000)
  press('prev')
  press('prev')
  expect(displayedIndex()).toBe(6)
  pass(3999)
  expect(displayedIndex()).toBe(6)
  pass(1)
  expect(displayedIndex()).toBe(0)

  const frame = screen.getByTestId('hero-slideshow-frame')
  fireEvent.pointerEnter(frame)
  // Five intervals' worth of time, so a rotation that only slowed down would be noticed.
  pass(20_000)
  expect(displayedIndex()).toBe(0)
  fireEvent.pointerLeave(frame)
  pass(4000)
  expect(displayedIndex()).toBe(1)
})

test('with reduced motion only the player changes the slides', () => {
  switchMotionOff(true)
  render(<HeroSlideshow />)
  pass(20_000)
  expect(displayedIndex()).toBe(0)
  // A click must still work, and must not start the rotation again.
  press('dot-4')
  pass(20_000)
  expect(displayedIndex()).toBe(4)
})
