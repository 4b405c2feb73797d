// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { AccountNoticeBar } from './AccountNoticeBar'
import { accountNotice } from './accountNotice'
import { type AuthState, useAuth } from './useAuth'

vi.mock('./useAuth', () => ({ useAuth: vi.fn() }))
afterEach(cleanup)

const page = (status: AuthState['status']) => {
  vi.mocked(useAuth).mockReturnValue({ status } as AuthState)
  return (
    <MemoryRouter initialEntries={['/profile']}>
      <AccountNoticeBar />
    </MemoryRouter>
  )
}

test('a message about an ended session stays visible when the identity becomes known later', () => {
  accountNotice.show({ kind: 'signed-out' })
  const { rerender } = render(page('authenticated'))
  expect(screen.queryByRole('alert')).toBeNull()
  rerender(page('anonymous'))
  expect(screen.getByRole('alert').textContent).toContain('You have been signed out.')
})
