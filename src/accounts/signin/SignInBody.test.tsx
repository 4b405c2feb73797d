// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation, useNavigationType } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { pendingSignIn } from '../redirect/pendingSignIn'
import type { AuthUser } from '../session/authUser'
import { type AuthState, useAuth } from '../session/useAuth'
import { SignInBody } from './SignInBody'

// The replaced module contains nothing but `useAuth`, which returns undefined until told
// otherwise, so a test has to set its return value before rendering.
vi.mock('../session/useAuth', () => ({ useAuth: vi.fn() }))
// Tests change the real window URL, which unmounting does not restore, so it is reset for the next
// test.
afterEach(() => {
  cleanup()
  window.history.replaceState({}, '', '/')
})

const successResult = { ok: true, value: undefined } as const
/**
 * A guest with a configured backend. Tests spread this object and override `status` and `user`;
 * only the two functions whose arguments are checked are mocks.
 */
const auth: AuthState = {
  status: 'anonymous',
  user: null,
  session: null,
  error: null,
  isConfigured: true,
  signInWithPassword: async () => successResult,
  signUpWithPassword: vi.fn(async () => ({ ok: true, value: { needsEmailConfirmation: true } }) as const),
  signInWithOAuth: async () => successResult,
  requestPasswordReset: vi.fn(async () => successResult),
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

/**
 * Prints the router's last kind of navigation and its path. A memory router starts with POP, so
 * "POP /kestani29/signin" means that nothing has navigated yet, while REPLACE means that the
 * sign-in page is no longer in the history.
 */
const Where = () => <output data-testid="where">{`${useNavigationType()} ${useLocation().pathname}`}</output>

/**
 * A function rather than a constant, because React skips rendering when `rerender` gets the
 * identical element. The memory router has its own location, so tests set the window URL
 * separately.
 */
const page = () => (
  <TestIdPrefixContext value="kestani29-">
    <MemoryRouter initialEntries={['/kestani29/signin']}>
      <SignInBody copy={texts} scenery={null} hero={null} />
      <Where />
    </MemoryRouter>
  </TestIdPrefixContext>
)

// In the second case the id stays "bob" and only `last_sign_in_at` differs, which must still count
// as a new sign-in.
test.each([
  ['somebody else', { id: 'eva' }],
  ['the same account', { id: 'bob', last_sign_in_at: 'later' }],
])('a signed-in player reads why a link did not work, until a sign-in with %s', (_, nextUser) => {
  window.history.replaceState({}, '', '/kestani29/signin')
  // Puts the user both in the stored session and in the hook's result, so that the two agree.
  // Neither renders the page again, hence the explicit `rerender` below.
  const signInAs = (user: AuthUser) => {
    localStorage.setItem('sb-example-auth-token', JSON.stringify({ user }))
    vi.mocked(useAuth).mockReturnValue({ ...auth, status: 'authenticated', user })
  }
  signInAs({ id: 'bob', last_sign_in_at: 'earlier' })
  pendingSignIn.write({ kind: 'failed', message: { info: 'Sign in here.' } })
  const { rerender } = render(page())
  expect(screen.getByTestId('kestani29-signin-info').textContent).toBe('Sign in here.')
  // Typing renders the form again, and the player, who is already signed in, must still not be
  // sent away.
  fireEvent.change(screen.getByTestId('kestani29-email-input'), { target: { value: 'eva@example.com' } })
  expect(screen.getByTestId('where').textContent).toBe('POP /kestani29/signin')
  signInAs(nextUser)
  rerender(page())
  expect(screen.getByTestId('where').textContent).toBe('REPLACE /kestani29/lobby')
})

// Bob is signed in at the start. If he stays, the page in `next` is dropped in favour of the
// lobby; if the link's account "eva" takes over, `next` is followed.
test.each([
  ['keeps the present account', 'bob', '/kestani29/lobby'],
  ['signs in with the account of the link', 'eva', '/kestani29/ranked'],
])('a link for another account opens no page until the player %s', (_, id, path) => {
  // `next` is only in the window URL and not in the memory router's entry, so the redirect to
  // "/kestani29/ranked" shows that it is read from the window.
  window.history.replaceState({}, '', '/kestani29/signin?next=%2Fkestani29%2Franked')
  const signInAs = (id: string) =>
    vi.mocked(useAuth).mockReturnValue({ ...auth, status: 'authenticated', user: { id, email: `${id}@example.com` } })
  signInAs('bob')
  const account = { email: 'eva@example.com' }
  const link = { kind: 'token', purpose: 'confirmation', type: 'signup', token_hash: 't', ...account } as const
  pendingSignIn.write({ kind: 'other-account', link, account })
  render(page())
  expect(screen.getByTestId('where').textContent).toBe('POP /kestani29/signin')
  // The user must be changed before `end`, because the render that `end` sets off already reads
  // the new user. No `rerender` is needed here.
  signInAs(id)
  act(pendingSignIn.end)
  expect(screen.getByTestId('where').textContent).toBe(`REPLACE ${path}`)
})

test('on the pages of 29 all e-mail links lead back to 29, and Back does not return to the form', async () => {
  window.history.replaceState({}, '', '/kestani29/signin')
  vi.mocked(useAuth).mockReturnValue(auth)
  const { rerender } = render(page())
  const at = (name: string) => screen.getByTestId(`kestani29-${name}`)
  const type = (email: string) => fireEvent.change(at('email-input'), { target: { value: email } })
  const returnTo = '/kestani29/signin'

  // The spaces around the address check that it is trimmed before it is sent.
  type(' ann@example.com ')
  fireEvent.click(at('signin-forgot-open'))
  // The awaited `act` lets the handler's promises settle before the expectations run.
  await act(async () => void fireEvent.submit(at('signin-forgot-form')))
  expect(auth.requestPasswordReset).toHaveBeenCalledWith('ann@example.com', { returnTo })

  // The address is not typed again, so the next expectation also proves that it survives the
  // change of mode.
  fireEvent.click(screen.getByText('Create an account'))
  fireEvent.change(at('password-input'), { target: { value: 'a good secret' } })
  await act(async () => void fireEvent.submit(at('email-auth-form')))
  expect(auth.signUpWithPassword).toHaveBeenCalledWith('ann@example.com', 'a good secret', { returnTo })
  // The mocked sign-up answers with `needsEmailConfirmation`, which leads to this text instead of
  // a redirect.
  expect(at('signin-info').textContent).toBe('Look into ann@example.com.')

  vi.mocked(useAuth).mockReturnValue({ ...auth, status: 'authenticated', user: { id: 'u1' } })
  rerender(page())
  expect(screen.getByTestId('where').textContent).toBe('REPLACE /kestani29/lobby')
})
