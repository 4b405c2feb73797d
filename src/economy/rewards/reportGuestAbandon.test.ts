/*
 * Checks what happens when a player leaves a match: the report for a guest must end by itself
 * after its time limit, and a table of cases fixes when leaving has a penalty.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { isLeavePenaltyActive } from './leaveGuard'
import { reportGuestAbandon } from './reportGuestAbandon'

afterEach(() => void vi.useRealTimers())

test('reports a guest who leaves a match, and waits at most two seconds for the response', async () => {
  vi.useFakeTimers()
  // This promise never settles, so only the timeout can complete the report.
  const rpc = vi.fn((_name: string, _args?: object) => new Promise<never>(() => {}))
  let isFree = false
  void reportGuestAbandon('ROOM42', { rpc }).then(() => {
    isFree = true
  })
  await vi.advanceTimersByTimeAsync(2000)
  expect(rpc.mock.lastCall).toMatchObject(['log_guest_device_abandon_v1', { p_room_id: 'ROOM42' }])
  expect(isFree).toBe(true)
})

// Only the first row expects a penalty. Each of the next three breaks one condition: the phase,
// the second human, or the match still running.
test.each([
  ['PLAYING', 2, false, true],
  ['LOBBY', 4, false, false],
  ['PLAYING', 1, false, false],
  ['PLAYING', 4, true, false],
  [undefined, Number.NaN, false, false],
])('leaving has a penalty in phase %s with %s humans, ended %s: %s', (phase, humanSeatCount, matchEnded, active) => {
  expect(isLeavePenaltyActive({ phase, humanSeatCount, matchEnded })).toBe(active)
})
