// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation, useNavigationType } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { type AuthState, useAuth } from '../session/useAuth'
import { SignInBody } from './SignInBody'

vi.mock('../session/useAuth', () => ({ useAuth: vi.fn() }))
afterEach(() => {
  cleanup()
  window.history.replaceState({}, '', '/')
})

const successResult = { ok: true, value: undefined } as const
const auth: AuthState = {
  status: 'anonymous',
  user: null,
  session: null,
  error: null,
  choosingPassword: false,
  isConfigured: true,
  signInWithPassword: async () => successResult,
  signUpWithPassword: vi.fn(async () => ({ ok: true, value: { needsEmailConfirmation: true } }) as const),
  signInWithOAuth: async () => successResult,
  requestPasswordReset: vi.fn(async () => successResult),
  setNewPassword: async () => successResult,
  cancelPasswordReset() {},
  setAccountName: async () => successResult,
  signOut: async () => {},
}

const texts = {
  guestLabel: 'Enter as Guest',
  guestNote: '',
  benefit: '',
  resetNeedsEmail: 'Which address?',
  resetSent: () => 'Sent.',
  confirmationSent: (email: string) => `Look into ${email}.`,
}

const Where = () => <output data-testid="where">{`${useNavigationType()} ${useLocation().pathname}`}</output>

const page = () => (
  <TestIdPrefixContext value="kestani29-">
    <MemoryRouter initialEntries={['/kestani29/signin']}>
      <SignInBody copy={texts} scenery={null} hero={null} />
      <Where />
    </MemoryRouter>
  </TestIdPrefixContext>
)

test('on the pages of 29 all e-mail links lead back to 29, and Back does not return to the form', async () => {
  window.history.replaceState({}, '', '/kestani29/signin')
  vi.mocked(useAuth).mockReturnValue(auth)
  const { rerender } = render(page())
  const at = (name: string) => screen.getByTestId(`kestani29-${name}`)
  const type = (email: string) => fireEvent.change(at('email-input'), { target: { value: email } })
  const returnTo = '/kestani29/signin'

  type(' ann@example.com ')
  fireEvent.click(at('signin-forgot-open'))
  await act(async () => void fireEvent.submit(at('signin-forgot-form')))
  expect(auth.requestPasswordReset).toHaveBeenCalledWith('ann@example.com', { returnTo })

  fireEvent.click(screen.getByText('Create an account'))
  fireEvent.change(at('password-input'), { target: { value: 'a good secret' } })
  await act(async () => void fireEvent.submit(at('email-auth-form')))
  expect(auth.signUpWithPassword).toHaveBeenCalledWith('ann@example.com', 'a good secret', { returnTo })
  expect(at('signin-info').textContent).toBe('Look into ann@example.com.')

  const signedIn = { ...auth, status: 'authenticated', user: { id: 'u1' } } as const
  vi.mocked(useAuth).mockReturnValue({ ...signedIn, choosingPassword: true })
  rerender(page())
  expect(at('new-password-form')).toBeTruthy()
  vi.mocked(useAuth).mockReturnValue(signedIn)
  rerender(page())
  expect(screen.getByTestId('where').textContent).toBe('REPLACE /kestani29/lobby')
})

test.each([
  ['code=opened-on-another-device', 'info', 'to confirm your email, that is done'],
  ['error=access_denied&error_code=otp_expired', 'error', "That link didn't sign you in"],
])('after an e-mail link that did not sign the player in, a message explains what to do: %s', (result, tone, text) => {
  window.history.replaceState({}, '', `/kestani29/signin?${result}`)
  vi.mocked(useAuth).mockReturnValue(auth)
  render(page())
  expect(screen.getByTestId(`kestani29-signin-${tone}`).textContent).toContain(text)
  expect(window.location.search).toBe('')
})
