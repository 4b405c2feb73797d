// @vitest-environment happy-dom
import { renderHook, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { expect, it, vi } from 'vitest'
import { useRunOnce } from './useRunOnce'

it('runs once, even if the component mounts twice and the condition changes back and forth', async () => {
  const action = vi.fn()
  // `StrictMode` runs the effect, its cleanup and the effect again, so the microtask of the first
  // run must be dropped.
  const { rerender } = renderHook(({ when }) => useRunOnce(when, action), {
    initialProps: { when: true },
    wrapper: StrictMode,
  })
  await waitFor(() => expect(action).toHaveBeenCalled())
  rerender({ when: false })
  rerender({ when: true })
  // Gives an unwanted second run time to happen before the calls are counted.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(action).toHaveBeenCalledOnce()
})
