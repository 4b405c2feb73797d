// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Line } from './line.fixture'
import { useConnectionLabel } from './useConnectionLabel'
import { useGameSocket } from './useGameSocket'
import { useSteadyConnection } from './useSteadyConnection'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', Line)
  // Each test counts its sockets from zero, so the shared list is emptied first.
  Line.all = []
})
afterEach(() => {
  // Must precede the two restoring calls, so that the hooks clean up against the same fakes they
  // started with.
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows at once that the device is offline, keeps that label, and reconnects as soon as the network is back', () => {
  const labels: string[] = []
  const { result } = renderHook(() => {
    const socket = useGameSocket({ url: 'ws://game/ws', autoConnect: true })
    useSteadyConnection(socket)
    const { text } = useConnectionLabel(socket.connection)
    // Comparing with the last entry keeps the order of changes and drops renders that show the
    // same text.
    if (labels.at(-1) !== text) labels.push(text)
    return socket
  })
  act(() => Line.newest().opens())
  act(() => void window.dispatchEvent(new Event('offline')))
  expect(labels).toEqual(['Connecting…', 'Connected', 'Reconnecting…'])
  expect(result.current.isConnected).toBe(false)
  // A frame sent during the outage is refused at once.
  expect(result.current.send({ type: 'GET_ICE_SERVERS', requestId: 'too late' })).toBe(false)

  for (let second = 0; second < 20; second++) {
    act(() => vi.advanceTimersByTime(1000))
    // Only a socket that is still connecting is failed, so no attempt ends twice.
    if (Line.newest().readyState === 0) act(() => Line.newest().ends({ error: true }))
  }
  // The first three labels were checked above. The rest is a single 'Offline', although every
  // retry passes through a connecting state.
  expect(labels.slice(3)).toEqual(['Offline'])
  const tried = Line.all.length
  expect(tried).toBeGreaterThan(5)

  act(() => void window.dispatchEvent(new Event('online')))
  // No time has passed since the event, so the new socket comes from the event itself and not from
  // a retry timer.
  expect(Line.all).toHaveLength(tried + 1)
  act(() => Line.newest().opens())
  act(() => vi.advanceTimersByTime(5000))
  expect(labels.slice(3)).toEqual(['Offline', 'Connected'])
  // The count is unchanged after five seconds, so the successful opening has also stopped the
  // retries.
  expect(Line.all).toHaveLength(tried + 1)
})
