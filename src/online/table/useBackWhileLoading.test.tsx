// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { startPageHistory } from '../../shell/history/pageHistory'
import { isGuardEntry } from '../room/tableHistory'
import { useBackWhileLoading } from './useBackWhileLoading'

beforeAll(startPageHistory)

afterEach(() => {
  // Unmounts the hook, so that its listener does not react to the "back" of the next test.
  cleanup()
  vi.restoreAllMocks()
})

/** The browser has removed the newest history entry and dispatches `popstate`. */
function pressBack() {
  // The new state carries no guard mark, so isGuardEntry() becomes false, as after a real step
  // back.
  window.history.replaceState({ idx: 1 }, '')
  act(() => void window.dispatchEvent(new PopStateEvent('popstate')))
}

it('the first "back" while the table loads does not leave the page, the second one does', () => {
  const { result } = renderHook(() => useBackWhileLoading('opening'))
  expect(isGuardEntry()).toBe(true)
  pressBack()
  expect(result.current).toBe(true)
  expect(isGuardEntry()).toBe(false)
})

it('one press of "back" leaves a table that no longer exists', () => {
  // Records the call instead of navigating, so that the test can check the step.
  const historyGo = vi.spyOn(window.history, 'go').mockImplementation(() => {})
  const { result, rerender } = renderHook((stage: 'opening' | 'message') => useBackWhileLoading(stage), {
    initialProps: 'opening',
  })
  // The guard entry added while opening is still in the history. "Back" uses up that entry only,
  // so the hook itself has to go one step further with go(-1).
  rerender('message')
  pressBack()
  expect(result.current).toBe(false)
  expect(historyGo.mock.calls).toEqual([[-1]])
})
