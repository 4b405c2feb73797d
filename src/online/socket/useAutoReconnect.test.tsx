// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FakeWebSocket } from './socket.fixture'
import { useAutoReconnect } from './useAutoReconnect'
import { useConnectionLabel } from './useConnectionLabel'
import { useGameSocket } from './useGameSocket'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeWebSocket)
  // The list is static and would otherwise carry sockets over from an earlier test.
  FakeWebSocket.all = []
})
afterEach(() => {
  // Unmounts while the fake timers and the fake socket are still in place, because unmounting
  // clears timers and closes the connection.
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows at once that the device is offline, keeps that label, and reconnects as soon as the network is back', () => {
  const labels: string[] = []
  const { result } = renderHook(() => {
    const socket = useGameSocket({ url: 'ws://game/ws', autoConnect: true })
    useAutoReconnect(socket)
    const { text } = useConnectionLabel(socket.connection)
    // Stores a label only when it changes, so repeated renders do not affect the expected
    // sequence.
    if (labels.at(-1) !== text) labels.push(text)
    return socket
  })
  act(() => FakeWebSocket.newest().opens())
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(labels).toEqual(['Connecting…', 'Connected', 'Reconnecting…'])
  expect(result.current.isConnected).toBe(false)
  expect(result.current.send({ type: 'GET_ICE_SERVERS', requestId: 'too late' })).toBe(false)

  // Lets 20 seconds pass and fails each attempt that is still connecting (`readyState` 0) at the
  // end of a second.
  for (let second = 0; second < 20; second++) {
    act(() => vi.advanceTimersByTime(1000))
    if (FakeWebSocket.newest().readyState === 0) act(() => FakeWebSocket.newest().ends({ error: true }))
  }
  expect(labels.slice(3)).toEqual(['Offline'])
  const tried = FakeWebSocket.all.length
  // The socket gives up after three timed retries, so more than five sockets show that the hook
  // went on retrying.
  expect(tried).toBeGreaterThan(5)

  act(() => void window.dispatchEvent(new Event('online')))
  expect(FakeWebSocket.all).toHaveLength(tried + 1)
  act(() => FakeWebSocket.newest().opens())
  // Five seconds exceed the longest fast delay of 2.5 seconds, so a leftover retry timer would
  // have fired by now.
  act(() => vi.advanceTimersByTime(5000))
  expect(labels.slice(3)).toEqual(['Offline', 'Connected'])
  expect(FakeWebSocket.all).toHaveLength(tried + 1)
})
