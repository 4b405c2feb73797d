// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { GuestCooldownGate } from './GuestCooldownGate'

it('counts down, and asks the server at the end until it lifts the block', async () => {
  // Must run before the row is built: the fake clock also drives Date, so unlock_at lies exactly
  // 300 s ahead of the time that the page reads.
  vi.useFakeTimers()
  const onTimeUp = vi.fn()
  const row = { blocked: true, cooldown_label: 'cooldown_5m', unlock_at: new Date(Date.now() + 300_000).toISOString() }
  render(
    <MemoryRouter>
      <GuestCooldownGate row={row} onTimeUp={onTimeUp} />
    </MemoryRouter>,
  )
  const timeLeft = () => screen.getByTestId('private-table-cooldown-unlock').textContent
  expect(timeLeft()).toBe('Unlocks in 5 min')
  await act(() => vi.advanceTimersByTimeAsync(180_000))
  expect(timeLeft()).toBe('Unlocks in 2 min')
  expect(onTimeUp).not.toHaveBeenCalled()
  // 180 s + 120 s reach the 300 s of the row, which triggers the first call.
  await act(() => vi.advanceTimersByTimeAsync(120_000))
  expect(onTimeUp).toHaveBeenCalledOnce()
  // The row still says blocked, so one interval of 10 s later the page asks a second time.
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(onTimeUp).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
