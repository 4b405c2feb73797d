// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { NO_NEWS, readFrame, type SocketFrame } from '../socket/socketNews'
import { useSeatReturn } from './useSeatReturn'

it.each([
  { phase: 'LOBBY', isWanted: false, leaves: 1 },
  { phase: 'LOBBY', isWanted: true, leaves: 0 },
  // The player only returned to a running match; leaving it would cost the seat and coins.
  { phase: 'PLAYING', isWanted: false, leaves: 0 },
])('in $phase, wanted again: $isWanted, the seat is left $leaves times', ({ phase, isWanted, leaves }) => {
  let hear = (_frame: SocketFrame) => {}
  const onFrame = (listener: typeof hear) => {
    hear = listener
    return () => {}
  }
  const send = vi.fn(() => true)
  const { result } = renderHook(() => useSeatReturn({ send, onFrame, lastPublicSnapshot: null }, () => isWanted))
  act(() => result.current({ roomId: 'ABC123', playerId: 'P3' }))
  expect(send).not.toHaveBeenCalled()
  act(() => hear(readFrame({ type: 'ROOM_STATE', publicSnapshot: { roomId: 'ABC123', phase } }, NO_NEWS)))
  expect(send).toHaveBeenCalledTimes(leaves)
})
