// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { NO_FRAMES, readFrame, type SocketFrame } from '../socket/latestFrames'
import { useSeatReturn } from './useSeatReturn'

// The frame is delivered by hand, so every row checks the same order: the seat arrives first, the
// snapshot second.
it.each([
  { phase: 'LOBBY', isRequested: false, leaves: 1 },
  { phase: 'LOBBY', isRequested: true, leaves: 0 },
  // A seat in a running match is kept, because leaving the match costs coins.
  { phase: 'PLAYING', isRequested: false, leaves: 0 },
])('in $phase, requested again: $isRequested, the seat is left $leaves times', ({ phase, isRequested, leaves }) => {
  // Replaced by the hook's own listener as soon as it subscribes.
  let receive = (_frame: SocketFrame) => {}
  const onFrame = (listener: typeof receive) => {
    receive = listener
    return () => {}
  }
  const send = vi.fn(() => true)
  const { result } = renderHook(() => useSeatReturn({ send, onFrame, lastPublicSnapshot: null }, () => isRequested))
  act(() => result.current({ roomId: 'ABC123', playerId: 'P3' }))
  // No snapshot has come yet, so the phase is unknown and the hook may only remember the seat.
  expect(send).not.toHaveBeenCalled()
  act(() => receive(readFrame({ type: 'ROOM_STATE', publicSnapshot: { roomId: 'ABC123', phase } }, NO_FRAMES)))
  expect(send).toHaveBeenCalledTimes(leaves)
})
