// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { scheduleTurnTimerCues } from './turnTimerCues'

beforeEach(() => vi.useFakeTimers({ now: 100_000 }))
afterEach(() => vi.useRealTimers())

const turn = { startedAtMs: 100_000, durationMs: 10_000, seatId: 'P1' } as const

it('plays both sounds before the end of a turn, and none too late', () => {
  const playedSounds: string[] = []
  const play = (key: string) => {
    playedSounds.push(`${key} at ${(Date.now() - 100_000) / 1000}s`)
    // The error must not escape from the timer, and the second sound must still be played.
    throw new Error('no sound on this device')
  }
  scheduleTurnTimerCues({ ...turn, audio: { play } })
  vi.advanceTimersByTime(6000)
  // Only 4 seconds are left at this point, so the sound at 5 seconds before the end is skipped.
  // That is why the expected list contains the warning twice.
  scheduleTurnTimerCues({ ...turn, audio: { play } })
  vi.advanceTimersByTime(9000)
  expect(playedSounds).toEqual(['timer_pulse_soft at 5s', 'timer_warning at 9s', 'timer_warning at 9s'])
})

it('plays nothing after the end of the turn, or without a valid duration', () => {
  const play = vi.fn()
  const cancel = scheduleTurnTimerCues({ ...turn, audio: { play } })
  // A duration of 0 and a start that is not a number both return early, before a timer is set.
  scheduleTurnTimerCues({ ...turn, durationMs: 0, audio: { play } })
  scheduleTurnTimerCues({ ...turn, startedAtMs: Number.NaN, audio: { play } })
  // The first sound is due at 5 seconds, so cancelling at 4 seconds stops both.
  vi.advanceTimersByTime(4000)
  cancel()
  // Cancelling again has no effect, because the first call has emptied the list of timers.
  cancel()
  vi.advanceTimersByTime(9000)
  expect(play).not.toHaveBeenCalled()
})
