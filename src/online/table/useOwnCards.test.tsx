// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { SeatBinding } from '../room/roomSeat'
import { NO_FRAMES, readFrame, type SocketFrame } from '../socket/latestFrames'
import { useOwnCards } from './useOwnCards'

// The confirmation goes through setTimeout even when its delay is 0, so it is sent only when the
// test advances the clock.
beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const ann = { playerId: 'P2', displayName: 'Ann', teamId: 'TeamB', handSize: 4 } as const
/**
 * FIRST_ASKING without an askTimingWindow counts as dealing, so the confirmation waits for the
 * deal animation.
 */
const dealtTable: RoomPublicSnapshot = {
  roomId: 'ABC234',
  hostPlayerId: 'P1',
  phase: 'FIRST_ASKING',
  revision: 4,
  handNumber: 1,
  players: [{ ...ann, ready: true, isBot: false, botTookOver: false, connected: true }],
}

/** Renders the hook with a fake socket. */
function sit() {
  const sentTypes: string[] = []
  let receive = (_: SocketFrame) => {}
  const send = ({ type, requestId }: RoomRequest) => {
    // Strips the prefix and the unique ending from the id, so "gprm-private-refetch-12-ab" is
    // recorded as "private-refetch".
    sentTypes.push(type === 'ENTER_LIVE_TABLE' ? 'enter' : requestId.replace(/^gprm-|-\d+-\w+$/g, ''))
    return true
  }
  const fakeSocket = {
    send,
    // Shares the record of send, so the lists show the order across both ways of sending.
    sendQueued: async (frame: RoomRequest) => send(frame),
    onFrame(listener: typeof receive) {
      receive = listener
      return () => {}
    },
  }
  // Starts unbound and without a table, so all three request keys are empty and mounting sends
  // nothing.
  const { result, rerender } = renderHook(
    ({
      table,
      binding,
      reconnectToken,
    }: {
      table: typeof dealtTable | null
      binding: SeatBinding
      reconnectToken: string
    }) =>
      useOwnCards(
        { ...fakeSocket, lastPublicSnapshot: table },
        { roomId: 'ABC234', playerId: 'P2', reconnectToken },
        binding,
      ),
    { initialProps: { table: null, binding: { kind: 'pending' }, reconnectToken: 'one' } },
  )
  /** Returns the frames that were sent during `happens`. */
  const after = (happens: () => void): string[] => {
    happens()
    // Has to outlast the deal animation, or the confirmation would show up in the result of a
    // later call.
    act(() => vi.advanceTimersByTime(3000))
    // Empties the list, so each call returns only its own frames.
    return sentTypes.splice(0)
  }
  return {
    result,
    // A different token stands for a new connection, and leaving it out keeps the token "two".
    see: (table: Partial<RoomPublicSnapshot>, reconnectToken = 'two') =>
      after(() => rerender({ table: { ...dealtTable, ...table }, binding: { kind: 'bound' }, reconnectToken })),
    get: (selfPlayerId: string, count: number) => {
      const hand = Array.from({ length: count }, (_, id) => ({ id: String(id), rank: 'J', suit: 'clubs' }))
      return after(() =>
        act(() =>
          receive(readFrame({ type: 'PLAYER_PRIVATE_STATE', privateSnapshot: { selfPlayerId, hand } }, NO_FRAMES)),
        ),
      )
    },
  }
}

it('reports once per hand that the cards are there, and again after a reconnect', () => {
  const { see, get, result } = sit()
  expect(see({})).toEqual(['private', 'private-refetch'])
  // The seat is P2, so a private snapshot for P3 is ignored.
  expect(get('P3', 4)).toEqual([])
  expect(result.current).toBeNull()
  expect(get('P2', 4)).toEqual(['enter'])
  // The bidding window ends the dealing and runs the effect again, but the key for this token and
  // hand has already been confirmed.
  expect(see({ revision: 5, askTimingWindow: { phase: 'OPENING', deadlineMs: 1, askingTeam: 'TeamA' } })).toEqual([])
  // The new token changes the connection and confirmation keys. Phase and hand are the same, so
  // there is no refetch.
  expect(see({ revision: 5 }, 'three')).toEqual(['private', 'enter'])
  // The cards of the next hand are received before the snapshot that starts it.
  see({ phase: 'CLOSED' }, 'three')
  // In CLOSED the cards don't count as the current hand, so nothing is confirmed until hand 2
  // starts.
  expect(get('P2', 4)).toEqual([])
  expect(see({ handNumber: 2 }, 'three')).toEqual(['private-refetch', 'enter'])
})

it('requests missing cards once', () => {
  const { see, get } = sit()
  see({})
  // Two cards are fewer than the hand size of 4, which triggers the request, and fewer than the 3
  // needed to confirm.
  expect(get('P2', 2)).toEqual(['private-resync'])
  expect(see({})).toEqual([])
  // The key joins revision and hand size, so "4-4" becomes "5-4" and permits one more request.
  expect(see({ revision: 5 })).toEqual(['private-resync'])
})
