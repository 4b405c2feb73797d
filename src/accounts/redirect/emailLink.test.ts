// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { AuthResult } from '../session/authClient'
import { acceptEmailLink, agreeToSwitchAccount, chooseNewPassword, declineEmailLink, openEmailLink } from './emailLink'
import { pendingSignIn } from './pendingSignIn'
import type { LinkPurpose } from './signInParams'

const { setSession, signInWithPassword } = vi.hoisted(() => ({
  setSession: vi.fn(async () => ({ error: null })),
  signInWithPassword: vi.fn<() => Promise<AuthResult>>(),
}))
vi.mock('../../shell/backend/backend', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getBackendClient: () => ({ auth: { setSession } }),
}))
vi.mock('../session/authStore', () => ({ authStore: { finishRequests: async () => {}, signInWithPassword } }))

const now = '2026-12-30T10:00:00Z'
const eva = { id: 'eva', email: 'eva@example.com', email_confirmed_at: '2026-01-01T00:00:00Z', last_sign_in_at: now }
const session = { access_token: 'a', refresh_token: 'r' }
const password = 'a good secret'
const accepted = { ok: true, value: undefined } as const
const refused = (reason: string) => ({ ok: false, reason }) as const
const unconfirmed = refused('Email not confirmed')

/** Answers the requests to the accounts service with the status of their path. Returns what was sent. */
function stubBackend(response: object, statuses: { [path: string]: number } = {}) {
  const sent: [string, unknown?][] = []
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    const path = url.split('/auth/v1/')[1] ?? ''
    sent.push(method === 'PUT' ? [path, JSON.parse(String(body))] : [path])
    return new Response(JSON.stringify(response), { status: statuses[path.split('?')[0] ?? ''] ?? 200 })
  })
  return sent
}

beforeEach(() => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '1')
  vi.clearAllMocks()
  localStorage.clear()
  window.history.replaceState(null, '', '/signin')
})

afterEach(() => void vi.useRealTimers())

const open = (purpose: LinkPurpose, email = eva.email) =>
  openEmailLink({ kind: 'token', type: 'any', token_hash: 't', purpose, email })

test('only the password of the sign-up confirms an address', async () => {
  const sent = stubBackend({ ...session, user: eva })
  await open('confirmation')
  signInWithPassword.mockResolvedValueOnce(refused('Invalid login credentials'))
  expect(await acceptEmailLink('a mistyped one')).toContain('Forgot password?')
  expect([pendingSignIn.read().kind, sent]).toEqual(['form', []])
  signInWithPassword.mockResolvedValueOnce(unconfirmed).mockResolvedValueOnce(accepted)
  expect(await acceptEmailLink(password)).toBeUndefined()
  expect([pendingSignIn.read().kind, sent]).toEqual(['none', [['verify']]])
})

test('a link that was used before signs in, and one that has expired is replaced', async () => {
  const sent = stubBackend({ msg: 'Email link is invalid or has expired' }, { verify: 403 })
  await open('confirmation')
  signInWithPassword.mockResolvedValueOnce(accepted)
  await acceptEmailLink(password)
  expect([pendingSignIn.read().kind, sent]).toEqual(['none', []])

  await open('confirmation')
  signInWithPassword.mockResolvedValueOnce(unconfirmed).mockResolvedValueOnce(unconfirmed)
  await acceptEmailLink(password)
  const path = `signup?redirect_to=${encodeURIComponent(`${window.location.origin}/signin`)}`
  expect(sent).toEqual([['verify'], [path]])
  const message = { info: expect.stringContaining('a new one'), email: eva.email }
  expect(pendingSignIn.read()).toMatchObject({ kind: 'failed', message })
})

test('a player with several e-mails reads that only the newest works, also if no other can be sent yet', async () => {
  stubBackend({ msg: 'you can only request this after 43 seconds.' }, { verify: 403, signup: 429 })
  await open('confirmation')
  signInWithPassword.mockResolvedValue(unconfirmed)
  expect(await acceptEmailLink(password)).toContain('open the newest email')
  chooseNewPassword()
  await acceptEmailLink(password)
  const message = { error: expect.stringContaining('replaced by a newer email'), email: eva.email, resetOpen: true }
  expect(pendingSignIn.read()).toMatchObject({ kind: 'failed', message })
})

test('a new password replaces that of a stranger who has signed up with the address, and removes his name', async () => {
  const sent = stubBackend({ ...session, user: { ...eva, email_confirmed_at: now } })
  await open('confirmation')
  chooseNewPassword()
  expect(sent).toEqual([])
  await acceptEmailLink(password)
  const data = expect.objectContaining({ chosen_name: null, picture: null })
  expect(sent).toEqual([['verify'], ['user', { password: expect.any(String), data }], ['user', { password }]])
  expect(setSession).toHaveBeenCalledWith(session)
  expect(pendingSignIn.read().kind).toBe('none')
})

/** A link for a new account. A stranger has signed up with its address. The first `lostChanges` changes get no response. */
function stubStrangersAccount(lostChanges = 0) {
  vi.useFakeTimers()
  const account = { password: 'the stranger’s' }
  let changes = 0
  const user = { ...eva, email_confirmed_at: now }
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    if (method !== 'PUT') return new Response(JSON.stringify(url.endsWith('/user') ? user : { ...session, user }))
    changes += 1
    if (changes <= lostChanges) throw new TypeError('Failed to fetch')
    const change = JSON.parse(String(body))
    if (change.password === 'easy to guess') return new Response('{"msg":"Password is known"}', { status: 422 })
    account.password = change.password
    return new Response(JSON.stringify(user))
  })
  return account
}

async function saveEasyPassword() {
  const saved = acceptEmailLink('easy to guess')
  await vi.runAllTimersAsync()
  return saved
}

test.each([
  ['if the backend refuses the new one', 0, () => open('new-password')],
  ['if a request gets no response', 1, () => open('new-password')],
  ['before the player has seen the address of the account', 0, () => open('new-password', '')],
])('the player can give up, and the password of the sign-up no longer works: %s', async (_, lostChanges, openLink) => {
  const account = stubStrangersAccount(lostChanges)
  await openLink()
  expect(account.password).toBe('the stranger’s')
  expect(await saveEasyPassword()).toMatch(/easy to guess|press the button again/)
  expect(account.password).toMatch(/^Aa1!.{40}$/)
})

test('after a lost connection, the password of the sign-up is replaced when the player gives up, or loads the page again', async () => {
  const declined = stubStrangersAccount(2)
  await open('new-password')
  expect(await saveEasyPassword()).toContain('Connection problem')
  expect(declined.password).toBe('the stranger’s')
  declineEmailLink()
  await vi.runAllTimersAsync()
  expect(declined.password).toMatch(/^Aa1!/)

  const reloaded = stubStrangersAccount()
  await openEmailLink({ kind: 'session', purpose: 'new-password', session })
  expect(reloaded.password).toMatch(/^Aa1!/)
})

test('a copied tab does not replace the password that the player has saved in the first one', async () => {
  const account = stubStrangersAccount()
  await open('new-password')
  await saveEasyPassword()
  const copiedForm = pendingSignIn.read()
  await acceptEmailLink(password)
  localStorage.setItem('sb-cards-auth-token', JSON.stringify({ ...session, user: eva }))
  pendingSignIn.write(copiedForm)
  declineEmailLink()
  await openEmailLink({ kind: 'session', purpose: 'new-password', session })
  await vi.runAllTimersAsync()
  expect(account.password).toBe(password)
})

test('a new password counts although the player could not be signed in', async () => {
  const account = stubStrangersAccount()
  setSession.mockRejectedValue(new TypeError('Failed to fetch'))
  await open('new-password')
  const saved = acceptEmailLink(password)
  await vi.runAllTimersAsync()
  expect([await saved, account.password]).toEqual([undefined, password])
  const message = { info: expect.stringContaining('is saved'), email: eva.email }
  expect(pendingSignIn.read()).toMatchObject({ kind: 'failed', message })
  setSession.mockResolvedValue({ error: null })
})

test.each(['mallory@example.com', ''])(
  'a link with the address "%s" shows that of its account before it is used',
  async (email) => {
    const sent = stubBackend({ ...session, user: eva })
    await open('new-password', email)
    expect(await acceptEmailLink(password)).toContain('press the button again')
    expect(pendingSignIn.read()).toMatchObject({ kind: 'form', account: { email: eva.email } })
    expect([sent, setSession.mock.calls.length]).toEqual([[['verify']], 0])
    await acceptEmailLink(password)
    expect(sent).toEqual([['verify'], ['user', { password }]])
  },
)

test('a link for an account that is not the one signed in asks first', async () => {
  localStorage.setItem('sb-example-auth-token', JSON.stringify({ user: { id: 'bob', email: 'bob@example.com' } }))
  await open('new-password')
  expect(pendingSignIn.read()).toMatchObject({ kind: 'other-account', account: { email: eva.email } })
})

test('a link that opens another page leads to the sign-in page, and back after another account was replaced', async () => {
  stubBackend({ ...session, user: eva })
  localStorage.setItem('sb-example-auth-token', JSON.stringify({ user: { id: 'bob', email: 'bob@example.com' } }))
  window.history.replaceState(null, '', '/friends')
  const openPage = vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  await open('confirmation')
  agreeToSwitchAccount()
  expect(window.location.pathname + window.location.search).toBe('/signin?next=%2Ffriends')
  signInWithPassword.mockResolvedValueOnce(accepted)
  await acceptEmailLink(password)
  expect(openPage.mock.calls).toEqual([['/friends']])
})
