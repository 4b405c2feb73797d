// @vitest-environment happy-dom
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useIsNameQuestionDue } from './useIsNameQuestionDue'
import { useNameQuestion } from './useNameQuestion'

const { user, updateUser } = vi.hoisted(() => ({ user: { id: 'ana', user_metadata: {} }, updateUser: vi.fn() }))
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  getBackendClient: () => ({ auth: { updateUser } }),
}))
vi.mock('../session/authStore', () => {
  const getSnapshot = () => ({ status: 'authenticated', user })
  return { authStore: { getSnapshot, subscribe: () => () => {} } }
})
vi.mock('../session/useAuth', async () => {
  const { authStore } = await import('../session/authStore')
  return { useAuth: authStore.getSnapshot }
})

test('the lobby greets players without a name although the account cannot be loaded, and asks them once it can', async () => {
  updateUser.mockResolvedValue({ data: {}, error: new Error('offline') })
  const { result } = renderHook(() => ({ asked: useNameQuestion(), isGreetingDelayed: useIsNameQuestionDue() }))
  expect(result.current).toEqual({ asked: null, isGreetingDelayed: true })
  await waitFor(() => expect(result.current.isGreetingDelayed).toBe(false))

  updateUser.mockResolvedValue({ data: { user }, error: null })
  window.dispatchEvent(new Event('online'))
  await waitFor(() => expect(result.current.asked).toBe(user))
  expect(updateUser).toHaveBeenLastCalledWith({ data: { interim_name: expect.stringMatching(/^Guest \d{4}$/) } })
})
