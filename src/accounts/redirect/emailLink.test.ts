// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { acceptEmailLink, openEmailLink } from './emailLink'
import { pendingSignIn } from './pendingSignIn'
import type { LinkPurpose } from './signInParams'

const setSession = vi.hoisted(() => vi.fn(async () => ({ error: null })))
vi.mock('../../shell/backend/backend', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getBackendClient: () => ({ auth: { setSession } }),
}))
vi.mock('../session/authStore', () => ({ authStore: { finishRequests: async () => {} } }))

const now = '2026-12-30T10:00:00Z'
const eva = { id: 'eva', email: 'eva@example.com', email_confirmed_at: '2026-01-01T00:00:00Z', last_sign_in_at: now }
const session = { access_token: 'a', refresh_token: 'r' }

/** Answers the requests to the accounts service, and returns what was sent. */
function stubBackend(verified: object) {
  const sent: string[] = []
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    sent.push(`${method} ${url.split('/auth/v1/')[1]} ${JSON.parse(String(body ?? '{}')).password ?? ''}`.trim())
    return new Response(JSON.stringify(url.endsWith('/verify') ? verified : {}))
  })
  return sent
}

beforeEach(() => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '1')
  localStorage.clear()
  setSession.mockClear()
  window.history.replaceState(null, '', '/signin')
})

const open = (link: { purpose: LinkPurpose; email: string }) =>
  openEmailLink({ kind: 'token', type: 'any', token_hash: 't', ...link })

test('nothing is sent before the player presses the button', async () => {
  const sent = stubBackend({ ...session, user: eva })
  await open({ purpose: 'new-password', email: eva.email })
  expect([pendingSignIn.read().kind, sent]).toEqual(['form', []])
  await acceptEmailLink('a good secret')
  expect(sent).toEqual(['POST verify', 'PUT user a good secret'])
  expect(setSession).toHaveBeenCalledWith(session)
  expect(pendingSignIn.read().kind).toBe('none')
})

test('the link of an address that is confirmed already signs in with the password, and asks nothing where the player is signed in', async () => {
  const sent: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    sent.push(url.split('/auth/v1/')[1] ?? '')
    return new Response(JSON.stringify({ ...session, user: eva }))
  })
  await open({ purpose: 'confirmation', email: eva.email })
  await acceptEmailLink('a good secret')
  expect([pendingSignIn.read().kind, sent]).toEqual(['none', ['token?grant_type=password']])
  expect(setSession).toHaveBeenCalledWith(session)

  localStorage.setItem('sb-example-auth-token', JSON.stringify({ user: eva }))
  await open({ purpose: 'confirmation', email: eva.email })
  expect([pendingSignIn.read().kind, sent.length]).toEqual(['none', 1])
})

test('a link that shows another address than that of its account gets no password', async () => {
  const sent = stubBackend({ ...session, user: { ...eva, email: 'mallory@example.com' } })
  await open({ purpose: 'new-password', email: eva.email })
  await acceptEmailLink('a good secret')
  expect([pendingSignIn.read().kind, sent]).toEqual(['failed', ['POST verify']])
  expect(setSession).not.toHaveBeenCalled()
})

test('a password from before the address was confirmed cannot be kept', async () => {
  const sent = stubBackend({ ...session, user: { ...eva, confirmation_sent_at: now, email_confirmed_at: now } })
  await open({ purpose: 'new-password', email: eva.email })
  await acceptEmailLink()
  expect(pendingSignIn.read()).toMatchObject({ kind: 'form', link: { purpose: 'confirmation' } })
  expect(setSession).not.toHaveBeenCalled()
  await acceptEmailLink('a good secret')
  expect(sent).toEqual(['POST verify', 'PUT user a good secret'])
  expect(setSession).toHaveBeenCalledTimes(1)
})

test('a link for an account that is not the one signed in asks first, even if the address is unknown', async () => {
  localStorage.setItem('sb-example-auth-token', JSON.stringify({ user: { id: 'bob', email: 'bob@example.com' } }))
  stubBackend({ ...session, user: eva })
  await open({ purpose: 'new-email', email: '' })
  await acceptEmailLink()
  expect(pendingSignIn.read()).toMatchObject({ kind: 'other-account', account: { id: 'eva' } })
  expect(setSession).not.toHaveBeenCalled()
})

test('a guest sees the account of a link without an address before signing in with it', async () => {
  const sent = stubBackend({ ...session, user: eva })
  await open({ purpose: 'new-password', email: '' })
  await acceptEmailLink('a good secret')
  expect(pendingSignIn.read()).toMatchObject({ kind: 'form', account: { email: eva.email } })
  expect([sent, setSession.mock.calls.length]).toEqual([['POST verify'], 0])
  await acceptEmailLink('a good secret')
  expect(setSession).toHaveBeenCalledWith(session)
})

test('the first of the two links for a new address asks for the other one', async () => {
  stubBackend({ msg: 'Confirmation link accepted. Please proceed to confirm link sent to the other email' })
  await open({ purpose: 'new-email', email: '' })
  expect(await acceptEmailLink()).toBeUndefined()
  expect(pendingSignIn.read()).toMatchObject({
    kind: 'failed',
    message: { info: expect.stringContaining('other email') },
  })
})
