// @vitest-environment happy-dom
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useBackendCall } from './useBackendCall'

type CallResult =
  { ok: true; value: string } | { ok: false; reason: 'network' | 'missing' | 'forbidden'; error: { message: string } }

/** Requests that wait until the test resolves them. */
function questions() {
  const open: ((result: CallResult) => void)[] = []
  return { open, ask: () => new Promise<CallResult>((resolve) => open.push(resolve)) }
}

test('a late response for another player is never shown', async () => {
  const { open, ask: request } = questions()
  const { result, rerender } = renderHook(({ user }) => useBackendCall(user, request), {
    initialProps: { user: 'ann' as string | null },
  })
  rerender({ user: 'ben' })
  await act(async () => open[1]?.({ ok: true, value: 'of ben' }))
  await act(async () => open[0]?.({ ok: true, value: 'of ann' }))
  expect(result.current).toMatchObject({ kind: 'ready', value: 'of ben' })

  const results: unknown[] = []
  rerender({ user: null })
  results.push(result.current.kind)
  rerender({ user: 'ann' })
  expect(results).toEqual(['idle'])
  expect(result.current).toMatchObject({ kind: 'loading' })
  expect('value' in result.current && result.current.value).toBeFalsy()
})

test('after an error the last result is kept and the request can be retried', async () => {
  const { open, ask: request } = questions()
  const { result } = renderHook(() => useBackendCall('ann', request))
  await act(async () => open[0]?.({ ok: true, value: 'first' }))
  act(() => result.current.reload())
  expect(result.current).toMatchObject({ kind: 'loading', value: 'first' })
  await act(async () => open[1]?.({ ok: false, reason: 'network', error: { message: 'x' } }))
  expect(result.current).toMatchObject({ kind: 'failed', reason: 'network', value: 'first' })
  act(() => result.current.reload())
  await act(async () => open[2]?.({ ok: false, reason: 'missing', error: { message: 'x' } }))
  await waitFor(() => expect(result.current.kind).toBe('unavailable'))
})

test('the request is repeated while the page is visible; a refused one removes the last result until the session is renewed', async () => {
  vi.useFakeTimers()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false)
  const { open, ask: request } = questions()
  const { result, unmount } = renderHook(() => useBackendCall('ann', request, { everyMs: 60_000 }))
  const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000))
  await act(async () => open[0]?.({ ok: true, value: 'first' }))
  hidden.mockReturnValue(true)
  await pass(5)
  expect(open).toHaveLength(1)
  hidden.mockReturnValue(false)
  await pass(1)
  expect(open).toHaveLength(2)
  await act(async () => open[1]?.({ ok: false, reason: 'forbidden', error: { message: 'x' } }))
  expect(result.current).toMatchObject({ kind: 'failed', reason: 'forbidden', value: undefined })
  await pass(1)
  expect(result.current).toMatchObject({ kind: 'failed', reason: 'forbidden', value: undefined })
  await act(async () => open[2]?.({ ok: true, value: 'renewed' }))
  expect(result.current).toMatchObject({ kind: 'ready', value: 'renewed' })
  unmount()
  vi.useRealTimers()
})
