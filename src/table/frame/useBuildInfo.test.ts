// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useBuildInfo } from './useBuildInfo'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a table asks for the current version when it opens and when the player returns, not in between', async () => {
  vi.useFakeTimers()
  // The answer has no `builtAtLocal`. It is still accepted, because the schema has a fallback for
  // each field.
  const request = vi.fn(async () => Response.json({ sha: 'a1b2' }))
  vi.stubGlobal('fetch', request)
  const { result, unmount } = renderHook(useBuildInfo)
  // Ten minutes pass. The first request, which waits for a timer, is sent, and a repeated request
  // would raise the count above 1.
  await act(() => vi.advanceTimersByTimeAsync(600_000))
  expect([request.mock.calls.length, result.current?.sha]).toEqual([1, 'a1b2'])
  document.dispatchEvent(new Event('visibilitychange'))
  expect(request).toHaveBeenCalledTimes(2)
  unmount()
  // After unmounting, a return to the page must not send another request.
  document.dispatchEvent(new Event('visibilitychange'))
  expect(request).toHaveBeenCalledTimes(2)
})
