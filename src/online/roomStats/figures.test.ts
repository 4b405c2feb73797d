// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { useSeatHeadToHead } from './useSeatHeadToHead'
import { useSpectatorCount } from './useSpectatorCount'

/**
 * Vitest runs `vi.mock` before the imports, so the mock that its factory refers to is created with
 * `vi.hoisted`, which runs just as early.
 */
const rpc = vi.hoisted(() => vi.fn())
// Only `backendOrUndefined` is replaced. The other exports of the module stay real, and the rows
// below pass through the real schemas of the hooks.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({ rpc }),
}))

afterEach(() => {
  cleanup()
  rpc.mockReset()
  vi.useRealTimers()
})

// The text '3' becomes the number 3 through `numberColumn`. A total of 0 and a response without
// rows both end as `empty`.
it.each([
  [[{ my_wins: '3', opponent_wins: 3, total: 6 }], { kind: 'ready', myWins: 3, opponentWins: 3, total: 6 }],
  [[{ my_wins: 0, opponent_wins: 0, total: 0 }], { kind: 'empty' }],
  [[], { kind: 'empty' }],
])('shows %j as %j', async (data, state) => {
  rpc.mockResolvedValue({ data, error: null })
  const { result } = renderHook(() => useSeatHeadToHead({ authUserId: 'ann', roomId: 'ABC123', seatId: 'P2' }))
  await waitFor(() => expect(result.current).toEqual(state))
})

it('sends no request for guests, and ignores the response for a previous room', async () => {
  // Keeps the `resolve` function of each request, so that the test decides in which order the
  // responses arrive.
  const answers: ((result: unknown) => void)[] = []
  rpc.mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  const start = { authUserId: null as string | null, roomId: 'ABC123', seatId: 'P2' as const }
  const { result, rerender } = renderHook(useSeatHeadToHead, { initialProps: start })
  expect([result.current.kind, rpc.mock.calls.length]).toEqual(['unauth', 0])
  rerender({ ...start, authUserId: 'ann' })
  rerender({ ...start, authUserId: 'ann', roomId: 'XYZ789' })
  const wins = (my_wins: number) => ({ data: [{ my_wins, opponent_wins: 0, total: my_wins }], error: null })
  // The request for XYZ789 is answered first. The response for ABC123 comes afterwards and would
  // overwrite 2 wins with 1 if the hook did not drop it.
  answers[1](wins(2))
  answers[0](wins(1))
  await waitFor(() => expect(result.current).toMatchObject({ kind: 'ready', myWins: 2 }))
})

it('keeps the last spectator count when a request fails', async () => {
  vi.useFakeTimers()
  // One answer per request: 2.7 is rounded down to 2, the error keeps that 2, a row gives its
  // count of 4, and an empty list counts as 0.
  const answers = [{ data: 2.7 }, { data: null, error: { message: 'down' } }, { data: [{ count: 4 }] }, { data: [] }]
  rpc.mockImplementation(async () => ({ error: null, ...answers.shift() }))
  const { result } = renderHook(() => useSpectatorCount({ authUserId: 'ann', roomId: 'ABC123' }))
  const results: unknown[] = [result.current]
  for (const delayMs of [0, 5000, 5000, 5000]) {
    // A delay of 0 settles the request that is sent on mounting. Each further 5000 ms triggers
    // exactly one poll.
    await act(() => vi.advanceTimersByTimeAsync(delayMs))
    results.push(result.current)
  }
  const readyState = (count: number) => ({ kind: 'ready', count })
  expect(results).toEqual([{ kind: 'loading' }, readyState(2), readyState(2), readyState(4), readyState(0)])
})
