// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newGuestIdentity, saveGuestIdentity } from '../guest/guestIdentity'
import type { AuthClient, AuthSession } from './authClient'
import { createAuthStore } from './authStore'

const ana: AuthSession = { access_token: 't1', user: { id: 'u1', email: 'ana@example.com' } }
const refused = { error: { message: 'Failed to fetch' } }

function fakeClient(over: Partial<AuthClient> = {}) {
  let tell: (event: string, session: AuthSession | null) => void = () => {}
  const client: AuthClient = {
    getSession: async () => ({ data: { session: null }, error: null }),
    onAuthStateChange(listener) {
      tell = listener
      return { data: { subscription: { unsubscribe() {} } } }
    },
    signInWithPassword: async () => ({ error: null }),
    signUp: async () => ({ data: { user: {}, session: null }, error: null }),
    signInWithOAuth: async () => ({ data: { url: null }, error: null }),
    resetPasswordForEmail: async () => ({ error: null }),
    updateUser: async () => ({ error: null }),
    refreshSession: async () => ({ error: null }),
    signOut: async () => ({ error: null }),
    ...over,
  }
  return { client, tell: (event: string, session: AuthSession | null) => tell(event, session) }
}

function open(over?: Partial<AuthClient>, beforeSignOut?: () => Promise<unknown>) {
  const { client, tell } = fakeClient(over)
  const onSignOut = vi.fn()
  const onSessionLost = vi.fn()
  const store = createAuthStore({ getClient: () => client, onSignOut, beforeSignOut, onSessionLost })
  store.subscribe(() => {})
  return { store, tell, onSignOut, onSessionLost, status: () => store.getSnapshot().status }
}

const never = () => new Promise<never>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

test('a session that cannot be read in time ends the waiting; a sign-in after that still counts', async () => {
  const { store, tell, status } = open({ getSession: never })
  await vi.advanceTimersByTimeAsync(7999)
  expect(status()).toBe('loading')
  await vi.advanceTimersByTimeAsync(1)
  expect(store.getSnapshot()).toMatchObject({
    status: 'timeout',
    error: 'Sign-in check timed out after 8s — your session may be stale.',
  })
  tell('INITIAL_SESSION', null)
  expect(status()).toBe('timeout')
  tell('SIGNED_IN', ana)
  expect(store.getSnapshot()).toMatchObject({ status: 'authenticated', user: ana.user, error: null })
})

test('a player who came in meanwhile is not thrown out by the slow reading', async () => {
  const { tell, status } = open({ getSession: never })
  tell('SIGNED_IN', ana)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(status()).toBe('authenticated')
})

test('a session answer after its time changes nothing', async () => {
  const late = new Promise<{ data: { session: AuthSession }; error: null }>((resolve) =>
    setTimeout(() => resolve({ data: { session: ana }, error: null }), 9000),
  )
  const { status } = open({ getSession: () => late })
  await vi.advanceTimersByTimeAsync(9500)
  expect(status()).toBe('timeout')
})

test('without a backend the operations say so, and nothing is thrown', async () => {
  const store = createAuthStore({
    getClient: () => {
      throw new Error('VITE_BACKEND_URL is not set.')
    },
  })
  store.subscribe(() => {})
  expect(store.getSnapshot()).toMatchObject({ status: 'disabled', error: 'VITE_BACKEND_URL is not set.' })
  expect(await store.signInWithPassword('a@b.c', 'secret')).toEqual({
    ok: false,
    reason: 'Email sign-in is not available in this build. Continue as guest.',
  })
  await store.signOut()
})

test('signing out holds on this device although the backend cannot be told', async () => {
  for (const signOut of [async () => refused, never]) {
    localStorage.setItem('sb-example-auth-token', '{}')
    const { store, status } = open({ getSession: async () => ({ data: { session: ana }, error: null }), signOut })
    await vi.advanceTimersByTimeAsync(0)
    expect(status()).toBe('authenticated')
    const leaving = store.signOut()
    await vi.advanceTimersByTimeAsync(8000)
    await leaving
    expect(status()).toBe('anonymous')
    expect(localStorage.getItem('sb-example-auth-token')).toBeNull()
  }
})

test('a page that is closed while the backend is slow to sign out keeps no session', () => {
  localStorage.setItem('sb-example-auth-token', '{}')
  void open({ signOut: never }).store.signOut()
  window.dispatchEvent(new Event('pagehide'))
  expect(localStorage.getItem('sb-example-auth-token')).toBeNull()
})

test('what was remembered of a player goes however the session ends', () => {
  const { tell, onSignOut } = open()
  tell('SIGNED_IN', ana)
  tell('TOKEN_REFRESHED', { ...ana, access_token: 't2' })
  expect(onSignOut).not.toHaveBeenCalled()
  tell('SIGNED_IN', { access_token: 't3', user: { id: 'u2' } })
  expect(onSignOut).toHaveBeenCalledTimes(1)
  tell('SIGNED_OUT', null)
  expect(onSignOut).toHaveBeenCalledTimes(2)
})

test('a request that nobody answers ends with a reason', async () => {
  const { store } = open({ signInWithPassword: never })
  const asking = store.signInWithPassword('a@b.c', 'secret')
  await vi.advanceTimersByTimeAsync(15_000)
  expect(await asking).toMatchObject({ ok: false, reason: expect.stringContaining('Network error') })
})

test.each([
  ['/kestani29/lobby', '/kestani29/lobby'],
  ['/two words', '/lobby'],
  ['elsewhere', '/lobby'],
  [undefined, '/lobby'],
])('a provider asked to return to %s returns to %s', async (returnTo, path) => {
  const signInWithOAuth = vi.fn(async () => ({ data: { url: null }, error: null }))
  const { store } = open({ signInWithOAuth })
  await store.signInWithOAuth('google', { returnTo })
  expect(signInWithOAuth).toHaveBeenCalledWith({
    provider: 'google',
    options: { redirectTo: window.location.origin + path },
  })
})

test('without a connection nobody is sent away to a provider', async () => {
  const signInWithOAuth = vi.fn(async () => ({ data: { url: null }, error: null }))
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  expect(await open({ signInWithOAuth }).store.signInWithOAuth('google')).toEqual({ ok: false, reason: 'offline' })
  expect(signInWithOAuth).not.toHaveBeenCalled()
  onLine.mockRestore()
})

test('only the link of the last reset request leads to a new password', async () => {
  const { store, tell } = open()
  const arrive = () => {
    store.expectCode()
    tell('SIGNED_IN', { ...ana, access_token: String(Math.random()) })
    return store.getSnapshot().choosingPassword
  }
  expect(await store.requestPasswordReset('  ')).toMatchObject({ reason: 'Enter the email you signed up with.' })
  expect(arrive()).toBe(false)

  await store.requestPasswordReset(' ana@example.com ')
  expect(arrive()).toBe(true)
  expect(open().store.getSnapshot().choosingPassword, 'after a reload').toBe(true)
  await store.setNewPassword('another secret')
  expect(store.getSnapshot().choosingPassword).toBe(false)

  await store.requestPasswordReset('ana@example.com')
  await store.signInWithOAuth('google')
  expect(arrive()).toBe(false)
})

test('a session is followed although the client’s code was lost at first', async () => {
  let load = () => {}
  const loaded = new Promise<void>((resolve) => {
    load = resolve
  })
  const { client, tell } = fakeClient()
  let isLoaded = false
  const lost = async () => Promise.reject(new Error('Failed to fetch'))
  const early = {
    ...client,
    getSession: () => (isLoaded ? client.getSession() : lost()),
    onAuthStateChange: (listener: Parameters<AuthClient['onAuthStateChange']>[0]) =>
      // The stand-in for a client whose code is on its way answers with a promise.
      isLoaded ? client.onAuthStateChange(listener) : (lost() as never),
  }
  const store = createAuthStore({ getClient: () => early, onceClientLoaded: () => loaded })
  store.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(0)
  expect(store.getSnapshot().status).toBe('error')
  isLoaded = true
  load()
  await vi.advanceTimersByTimeAsync(0)
  tell('SIGNED_IN', ana)
  expect(store.getSnapshot()).toMatchObject({ status: 'authenticated', user: ana.user })
})

test('only a session that the player did not end here is reported as lost', async () => {
  const { store, tell, onSessionLost } = open({ signOut: never })
  tell('SIGNED_IN', ana)
  store.loseSession()
  expect(onSessionLost).toHaveBeenCalledTimes(1)
  void store.signOut()
  store.loseSession()
  expect(onSessionLost).toHaveBeenCalledTimes(1)
})

test('a farewell comes before the end of the session, and holds it up for two seconds at most', async () => {
  const signOut = vi.fn(async () => ({ error: null }))
  const { store, tell } = open({ signOut }, never)
  tell('SIGNED_IN', ana)
  const leaving = store.signOut()
  await vi.advanceTimersByTimeAsync(1999)
  expect(signOut).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  await leaving
  expect(signOut).toHaveBeenCalledTimes(1)
})

test('a reset link that is opened again leaves its open form alone', async () => {
  const { store, tell } = open()
  await store.requestPasswordReset('ana@example.com')
  store.expectCode()
  tell('SIGNED_IN', ana)
  store.expectCode()()
  expect(store.getSnapshot().choosingPassword).toBe(true)
  tell('SIGNED_OUT', null)
  expect(store.getSnapshot().choosingPassword).toBe(false)
})

test('a new account is called what its guest was called', async () => {
  const names: unknown[] = []
  const signUp: AuthClient['signUp'] = async ({ options }) => {
    names.push(options.data.name)
    return { data: { user: {}, session: {} }, error: null }
  }
  const { store } = open({ signUp })
  await store.signUpWithPassword('zed@example.com', 'a good secret')
  saveGuestIdentity({ ...newGuestIdentity(), displayName: 'Zed the Great' })
  await store.signUpWithPassword('zed@example.com', 'a good secret')
  expect(names).toEqual([undefined, 'Zed the Great'])
})

test('nobody waits for a confirmation link to an address that has an account', async () => {
  const signUp: AuthClient['signUp'] = async ({ email }) => {
    const identities = email === 'new@example.com' ? [{}] : []
    return { data: { user: { identities }, session: null }, error: null }
  }
  const { store } = open({ signUp })
  const ask = (email: string) => store.signUpWithPassword(email, 'a good secret')
  expect(await ask('new@example.com')).toEqual({ ok: true, value: { needsEmailConfirmation: true } })
  expect(await ask('ana@example.com')).toEqual({ ok: false, reason: 'User already registered' })
})
