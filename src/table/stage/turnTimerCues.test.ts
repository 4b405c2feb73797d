// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { scheduleTurnTimerCues } from './turnTimerCues'

beforeEach(() => vi.useFakeTimers({ now: 100_000 }))
afterEach(() => vi.useRealTimers())

const turn = { startedAtMs: 100_000, durationMs: 10_000, seatId: 'P1' } as const

it('sounds both cues before the end of a turn, and never a late one', () => {
  const heard: string[] = []
  const play = (key: string) => {
    heard.push(`${key} at ${(Date.now() - 100_000) / 1000}s`)
    throw new Error('no sound on this device')
  }
  scheduleTurnTimerCues({ ...turn, audio: { play } })
  vi.advanceTimersByTime(6000)
  scheduleTurnTimerCues({ ...turn, audio: { play } })
  vi.advanceTimersByTime(9000)
  expect(heard).toEqual(['timer_pulse_soft at 5s', 'timer_warning at 9s', 'timer_warning at 9s'])
})

it('is silent after the turn has passed on, and without a real length', () => {
  const play = vi.fn()
  const cancel = scheduleTurnTimerCues({ ...turn, audio: { play } })
  scheduleTurnTimerCues({ ...turn, durationMs: 0, audio: { play } })
  scheduleTurnTimerCues({ ...turn, startedAtMs: Number.NaN, audio: { play } })
  vi.advanceTimersByTime(4000)
  cancel()
  cancel()
  vi.advanceTimersByTime(9000)
  expect(play).not.toHaveBeenCalled()
})
