// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { Profiler } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { TimerRing } from './TimerRing'

/**
 * Stands in for the media query list. As a real `EventTarget` it can send `change` events to the
 * component's hook. All tests share it, so `matches` is reset before each one.
 */
const motion = Object.assign(new EventTarget(), { matches: false })

beforeEach(() => {
  vi.useFakeTimers({ now: 50_000 })
  motion.matches = false
  vi.spyOn(window, 'matchMedia').mockReturnValue(motion as MediaQueryList)
})
afterEach(() => {
  // Unmounts while the fake timers are still installed, so that the effects cancel their timers on
  // the same clock that created them.
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/** Simulates a change of the device's setting during a turn. */
function preferStillness(matches: boolean) {
  // Has to come before the event, so that a listener that reads `matches` gets the new value.
  Object.assign(motion, { matches })
  act(() => void motion.dispatchEvent(new Event('change')))
}

const fill = () => screen.getByTestId('pt-timer-ring-fill-P3')
const remainingShare = () => Number(fill().style.getPropertyValue('--ptr-remaining'))

it('empties during the turn without rendering, and stops at the end', () => {
  const onRender = vi.fn()
  render(
    <Profiler id="ring" onRender={onRender}>
      <TimerRing seatId="P3" active startedAtMs={48_000} durationMs={10_000} />
    </Profiler>,
  )
  // The turn began at 48 000 and the clock shows 50 000, so 8 of 10 seconds remain.
  expect(remainingShare()).toBeCloseTo(0.8, 2)
  expect(fill().dataset.warn).toBe('0')
  vi.advanceTimersByTime(5500)
  // At 55 500 there are 2500 ms left. The share of 0.25 is below the warning limit of 0.3.
  expect(remainingShare()).toBeCloseTo(0.25, 1)
  expect(fill().dataset.warn).toBe('1')
  vi.advanceTimersByTime(5000)
  expect(remainingShare()).toBe(0)
  // The end at 58 000 has passed, so neither the ring's steps nor the sound cues may leave a timer
  // behind.
  expect(vi.getTimerCount()).toBe(0)
  // The only render is the first one; later updates go directly to the element's style and
  // dataset.
  expect(onRender).toHaveBeenCalledTimes(1)
})

it('shows the given fraction if the start of the turn is unknown', () => {
  // Without a start and a duration the ring is not timed and uses `remaining01`.
  const { rerender } = render(<TimerRing seatId="P3" active startedAtMs={null} durationMs={null} remaining01={0.25} />)
  expect(screen.getByTestId('pt-timer-ring-P3').dataset.mode).toBe('static')
  expect([remainingShare(), fill().dataset.warn]).toEqual([0.25, '1'])
  preferStillness(true)
  expect(screen.getByTestId('pt-timer-ring-P3').dataset.mode).toBe('reduced')
  // Reduced motion changes only the mode here, because both modes show the same fixed share.
  expect([remainingShare(), fill().dataset.warn]).toEqual([0.25, '1'])
  rerender(<TimerRing seatId="P3" active startedAtMs={null} durationMs={null} />)
  // Without `remaining01` the ring counts as full.
  expect([remainingShare(), fill().dataset.warn]).toEqual([1, '0'])
  rerender(<TimerRing seatId="P3" active={false} startedAtMs={null} durationMs={null} />)
  expect(screen.queryByTestId('pt-timer-ring-fill-P3')).toBeNull()
})
