// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { keepPageHistory } from '../../shell/history/pageHistory'
import { isGuardEntry } from '../room/tableHistory'
import { useEarlyBack } from './useEarlyBack'

// Installed once for both tests, because afterEach does not undo it.
beforeAll(keepPageHistory)

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

/** The browser has taken the newest entry away and says so. */
function pressBack() {
  // The new state has no guard mark and the address stays the same, which is what the hook takes
  // for a "back" that removed only the guard entry.
  window.history.replaceState({ idx: 1 }, '')
  act(() => void window.dispatchEvent(new PopStateEvent('popstate')))
}

it('keeps a player who presses "back" while the table opens, once', () => {
  const { result } = renderHook(() => useEarlyBack('opening'))
  expect(isGuardEntry()).toBe(true)
  pressBack()
  expect(result.current).toBe(true)
  expect(isGuardEntry()).toBe(false)
})

it('lets "back" lead away from a table that is gone, with one press', () => {
  // Only records the call, so the test can count the steps without moving through the history.
  const back = vi.spyOn(window.history, 'go').mockImplementation(() => {})
  const { result, rerender } = renderHook((stage: 'opening' | 'words') => useEarlyBack(stage), {
    initialProps: 'opening',
  })
  // The hook registers its listener once, on mount. This rerender checks that the listener reads
  // the current stage and not the first one.
  rerender('words')
  pressBack()
  expect(result.current).toBe(false)
  // Exactly one extra step: the press itself used up the guard entry, and this step leaves the
  // page.
  expect(back.mock.calls).toEqual([[-1]])
})
