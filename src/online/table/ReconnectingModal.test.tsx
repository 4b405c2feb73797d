// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ReconnectingModal } from './ReconnectingModal'

// The countdown runs on animation frames, so these and the performance clock are faked together.
// Other timers stay real.
beforeEach(() => vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance'] }))
// Unmounts first, while the fake clock is still installed, and only then restores the real one.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * act() makes React apply the resulting updates before the next assertion.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))

it('retries after increasing delays, and at once on request', () => {
  const onRetry = vi.fn()
  render(<ReconnectingModal kind="pending" roomId="abc234" onRetry={onRetry} />)
  // Each round checks just before and just after the delay: for 2000 ms, no call at 1900 and one
  // at 2020. The repeated 12 seconds show that the delay stops growing.
  for (const [count, ms] of [2000, 3000, 5000, 8000, 12_000, 12_000].entries()) {
    pass(ms - 100)
    expect(onRetry).toHaveBeenCalledTimes(count)
    // The next countdown starts in the following animation frame.
    pass(120)
    expect(onRetry).toHaveBeenCalledTimes(count + 1)
  }
  press('reconnecting-modal-retry')
  expect(onRetry).toHaveBeenCalledTimes(7)
})

it('stops retrying when the seat is lost', () => {
  const [onRetry, onReturnToLobby] = [vi.fn(), vi.fn()]
  const modal = { roomId: 'abc234', onRetry, onReturnToLobby }
  const { rerender } = render(<ReconnectingModal kind="error" fatal {...modal} />)
  rerender(<ReconnectingModal kind="pending" {...modal} />)
  // Longer than the first six delays together, which add up to 42 seconds.
  pass(60_000)
  expect(onRetry).not.toHaveBeenCalled()
  expect(screen.getByTestId('reconnecting-modal-title').textContent).toBe('Reconnect token expired')
  // Without a handler for private play, the button falls back to the lobby handler.
  press('reconnecting-modal-retry')
  expect(onReturnToLobby).toHaveBeenCalledOnce()
})

// The reason given with the fatal error must survive a later render that no longer passes it.
it('shows one reason, and only a true one', () => {
  const modal = { roomId: 'abc234', onRetry() {} }
  const { rerender } = render(<ReconnectingModal kind="pending" {...modal} />)
  rerender(<ReconnectingModal kind="error" fatal errorReason="It closed." {...modal} />)
  rerender(<ReconnectingModal kind="pending" {...modal} />)
  expect(screen.getByTestId('reconnecting-modal').textContent).toBe(
    '304There is no table to come back toIt closed.Return to Private Play',
  )
})
