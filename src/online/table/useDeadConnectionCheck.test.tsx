// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FakeWebSocket } from '../socket/socket.fixture'
import { useGameSocket } from '../socket/useGameSocket'
import { useDeadConnectionCheck } from './useDeadConnectionCheck'

/**
 * Runs the timers inside act, so the state updates and effects they cause have finished before the
 * next expectation.
 */
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
/**
 * Counts only on the newest socket, and only since its list was last emptied.
 */
const pings = () => FakeWebSocket.newest().sent.filter(({ type }) => type === 'PING').length
const answer = () => act(() => FakeWebSocket.newest().says({ type: 'PONG', requestId: 'hb' }))

/** A snapshot in which a seat has some time left for its move. */
function sendToPlayer(phase: string, msLeft: number) {
  // Date.now() reads the fake clock here, so the hook's overdue timer runs for exactly msLeft plus
  // its 2000 ms.
  const turnTimeout = { deadlineMs: Date.now() + msLeft, expectedPlayerId: 'P1' }
  act(() => FakeWebSocket.newest().says({ type: 'ROOM_STATE', publicSnapshot: { phase, turnTimeout, players: [] } }))
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeWebSocket)
  FakeWebSocket.all = []
  renderHook(() => useDeadConnectionCheck(useGameSocket({ url: 'ws://game/ws', autoConnect: true })))
  act(() => FakeWebSocket.newest().opens())
  // Drops whatever was sent on opening, so each test counts from zero.
  FakeWebSocket.newest().sent = []
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('sends a ping every five seconds while a match is running', () => {
  // With a deadline 60 seconds away, the overdue timer stays out of this test and only the
  // interval can ping.
  sendToPlayer('LOBBY', 60_000)
  wait(6000)
  expect(pings()).toBe(0)
  sendToPlayer('PLAYING', 60_000)
  for (const count of [1, 2, 3]) {
    wait(4999)
    expect(pings()).toBe(count - 1)
    wait(1)
    expect(pings()).toBe(count)
    answer()
  }
})

it('sends a ping two seconds after a deadline if no snapshot has been received', () => {
  sendToPlayer('PLAYING', 2000)
  // The ping is due at 2000 + 2000 = 4000 ms. The interval would send its first only at 5000 ms,
  // so it can't be mistaken for this one.
  wait(3999)
  expect(pings()).toBe(0)
  wait(1)
  expect(pings()).toBe(1)
})

it('sends no extra ping if the next turn has started in time', () => {
  sendToPlayer('PLAYING', 2000)
  wait(2500)
  sendToPlayer('PLAYING', 10_000)
  // The clock is now at 4900 ms: past 4000, when the first turn's timer would have fired, but
  // short of the first interval ping at 5000.
  wait(2400)
  expect(pings()).toBe(0)
})

it('replaces the connection if the server does not respond to that ping within three seconds', () => {
  sendToPlayer('PLAYING', 2000)
  wait(4000)
  // The ping left at 4000 ms, so its three seconds end at 7000. The interval ping at 5000 must not
  // extend that wait.
  wait(2999)
  expect(FakeWebSocket.newest().closedWith).toBeNull()
  wait(1)
  expect(FakeWebSocket.newest().closedWith).toEqual([4000, 'no-answer'])
  wait(2000)
  expect(FakeWebSocket.all).toHaveLength(2)
})
