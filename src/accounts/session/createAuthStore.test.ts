// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newGuestIdentity, saveGuestIdentity } from '../guest/guestIdentity'
import type { AuthClient, AuthSession } from './authClient'
import { createAuthStore } from './createAuthStore'
import { isCreatedByGuest } from './signUp'
import { whenStored } from './storedSession'

const ana: AuthSession = { access_token: 't1', user: { id: 'u1', email: 'ana@example.com' } }
const networkFailure = { error: { message: 'Failed to fetch' } }

function fakeClient(methods: Partial<AuthClient> = {}) {
  let notifyClient: (event: string, session: AuthSession | null) => void = () => {}
  const client: AuthClient = {
    getSession: async () => ({ data: { session: null }, error: null }),
    onAuthStateChange(listener) {
      notifyClient = listener
      return { data: { subscription: { unsubscribe() {} } } }
    },
    signInWithPassword: async () => ({ error: null }),
    signUp: async () => ({ data: { user: {}, session: null }, error: null }),
    signInWithOAuth: async () => ({ data: { url: null }, error: null }),
    updateUser: async () => ({ error: null }),
    refreshSession: async () => ({ error: null }),
    signOut: async () => ({ error: null }),
    ...methods,
  }
  return { client, tell: (event: string, session: AuthSession | null) => notifyClient(event, session) }
}

function open(methods?: Partial<AuthClient>, beforeSignOut?: () => Promise<unknown>) {
  const { client, tell } = fakeClient(methods)
  const onSignOut = vi.fn()
  const onSessionLost = vi.fn()
  const store = createAuthStore({ getClient: () => client, onSignOut, beforeSignOut, onSessionLost })
  store.subscribe(() => {})
  return { store, tell, onSignOut, onSessionLost, status: () => store.getSnapshot().status }
}

const pendingForever = () => new Promise<never>(() => {})

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

test('loading the session ends with a timeout, and a later sign-in still works', async () => {
  const { store, tell, status } = open({ getSession: pendingForever })
  await vi.advanceTimersByTimeAsync(7999)
  expect(status()).toBe('loading')
  await vi.advanceTimersByTimeAsync(1)
  expect(store.getSnapshot()).toMatchObject({
    status: 'timeout',
    error: 'Sign-in check timed out after 8s — your session may be stale.',
  })
  tell('INITIAL_SESSION', null)
  expect(status()).toBe('timeout')
  store.retrySession()
  expect(status()).toBe('loading')
  await vi.advanceTimersByTimeAsync(8000)
  expect(status()).toBe('timeout')
  tell('SIGNED_IN', ana)
  expect(store.getSnapshot()).toMatchObject({ status: 'authenticated', user: ana.user, error: null })
})

test('a sign-in while the session is loading is not undone by the timeout', async () => {
  const { tell, status } = open({ getSession: pendingForever })
  tell('SIGNED_IN', ana)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(status()).toBe('authenticated')
})

test('a session that is loaded after the timeout is ignored', async () => {
  const lateReply = new Promise<{ data: { session: AuthSession }; error: null }>((resolve) =>
    setTimeout(() => resolve({ data: { session: ana }, error: null }), 9000),
  )
  const { status } = open({ getSession: () => lateReply })
  await vi.advanceTimersByTimeAsync(9500)
  expect(status()).toBe('timeout')
})

test('without a backend all operations return an error and never throw', async () => {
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

test('a sign-out works on this device even if the backend does not respond', async () => {
  for (const signOut of [async () => networkFailure, pendingForever]) {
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

test('if the page is closed during a slow sign-out, the session is deleted', () => {
  localStorage.setItem('sb-example-auth-token', '{}')
  void open({ signOut: pendingForever }).store.signOut()
  window.dispatchEvent(new Event('pagehide'))
  expect(localStorage.getItem('sb-example-auth-token')).toBeNull()
})

test('onSignOut is called however the session ends', () => {
  const { tell, onSignOut } = open()
  tell('SIGNED_IN', ana)
  tell('TOKEN_REFRESHED', { ...ana, access_token: 't2' })
  expect(onSignOut).not.toHaveBeenCalled()
  tell('SIGNED_IN', { access_token: 't3', user: { id: 'u2' } })
  expect(onSignOut).toHaveBeenCalledTimes(1)
  tell('SIGNED_OUT', null)
  expect(onSignOut).toHaveBeenCalledTimes(2)
})

test('a session that another tab has announced is used as soon as this tab can read it', async () => {
  const { client, tell } = fakeClient()
  const store = createAuthStore({ getClient: () => client, whenStored })
  store.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(0)
  tell('SIGNED_IN', ana)
  expect(store.getSnapshot().status).toBe('anonymous')
  localStorage.setItem('sb-example-auth-token', JSON.stringify(ana))
  window.dispatchEvent(new Event('storage'))
  await vi.advanceTimersByTimeAsync(0)
  expect(store.getSnapshot()).toMatchObject({ status: 'authenticated', user: ana.user })

  const bob = { access_token: 't2', user: { id: 'u2' } }
  tell('SIGNED_OUT', null)
  tell('SIGNED_IN', bob)
  localStorage.setItem('sb-example-auth-token', JSON.stringify(bob))
  await vi.advanceTimersByTimeAsync(1000)
  expect(store.getSnapshot(), 'also if the browser does not report the change').toMatchObject({ user: bob.user })
})

test.each([
  ['/kestani29/lobby', '/kestani29/lobby'],
  ['/two words', '/lobby'],
  ['elsewhere', '/lobby'],
  [undefined, '/lobby'],
])('with returnTo %s the provider redirects to %s', async (returnTo, path) => {
  const signInWithOAuth = vi.fn(async () => ({ data: { url: null }, error: null }))
  const { store } = open({ signInWithOAuth })
  await store.signInWithOAuth('google', { returnTo })
  expect(signInWithOAuth).toHaveBeenCalledWith({
    provider: 'google',
    options: { redirectTo: window.location.origin + path, queryParams: { prompt: 'select_account' } },
  })
})

test.each([
  ['offline', () => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)],
  [
    'cookies blocked',
    () =>
      vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(() => {
        throw new DOMException('Access is denied', 'SecurityError')
      }),
  ],
])('there is no redirect to a provider from which the player could not return: %s', async (reason, prevent) => {
  const signInWithOAuth = vi.fn(async () => ({ data: { url: null }, error: null }))
  const prevention = prevent()
  expect(await open({ signInWithOAuth }).store.signInWithOAuth('google')).toEqual({ ok: false, reason })
  expect(signInWithOAuth).not.toHaveBeenCalled()
  prevention.mockRestore()
})

test('a link for a new password needs an e-mail address', async () => {
  expect(await open().store.requestPasswordReset('  ')).toMatchObject({ reason: 'Enter the email you signed up with.' })
})

test('the store subscribes to the session even if the client failed to load at first', async () => {
  let load = () => {}
  const clientLoaded = new Promise<void>((resolve) => {
    load = resolve
  })
  const { client, tell } = fakeClient()
  let isLoaded = false
  const failWithNetworkError = async () => Promise.reject(new Error('Failed to fetch'))
  const earlyClient = {
    ...client,
    getSession: () => (isLoaded ? client.getSession() : failWithNetworkError()),
    onAuthStateChange: (listener: Parameters<AuthClient['onAuthStateChange']>[0]) =>
      // The proxy for a client that is still loading returns a promise.
      isLoaded ? client.onAuthStateChange(listener) : (failWithNetworkError() as never),
  }
  const store = createAuthStore({ getClient: () => earlyClient, onceClientLoaded: () => clientLoaded })
  store.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(0)
  expect(store.getSnapshot().status).toBe('error')
  isLoaded = true
  load()
  await vi.advanceTimersByTimeAsync(0)
  tell('SIGNED_IN', ana)
  expect(store.getSnapshot()).toMatchObject({ status: 'authenticated', user: ana.user })
})

test('a session counts as lost only if the player has not signed out', async () => {
  const { store, tell, onSessionLost } = open({ signOut: pendingForever })
  tell('SIGNED_IN', ana)
  store.loseSession()
  expect(onSessionLost).toHaveBeenCalledTimes(1)
  void store.signOut()
  store.loseSession()
  expect(onSessionLost).toHaveBeenCalledTimes(1)
})

test('final requests are sent before the sign-out and delay it by two seconds at most', async () => {
  const signOut = vi.fn(async () => ({ error: null }))
  const { store, tell } = open({ signOut }, pendingForever)
  tell('SIGNED_IN', ana)
  const leaving = store.signOut()
  await vi.advanceTimersByTimeAsync(1999)
  expect(signOut).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  await leaving
  expect(signOut).toHaveBeenCalledTimes(1)
})

test('a new account gets the guest’s name', async () => {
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

test.each([
  ['follow to the new account although the response to the sign-up was lost', { status: 0 }, true],
  [
    'stay with the guest if the sign-up was refused, and the account is created on another device',
    { status: 422 },
    false,
  ],
  ['stay with the guest if the backend had sent too many e-mails', { status: 429 }, false],
])('the guest’s records %s', async (_, { status }, isCreated) => {
  const error = { message: 'Sign-up failed', status }
  const { store } = open({ signUp: async () => ({ data: { user: null, session: null }, error }) })
  expect((await store.signUpWithPassword('zed@example.com', 'a good secret')).ok).toBe(false)
  const now = new Date().toISOString()
  // The player has chosen a new password with the link in the e-mail, which removes the data of the sign-up.
  const user = { id: 'zed', email: 'zed@example.com', email_confirmed_at: now, last_sign_in_at: now, user_metadata: {} }
  expect(isCreatedByGuest(user)).toBe(isCreated)
})

test('signing up with an existing e-mail address returns an error instead of waiting for a confirmation', async () => {
  const signUp: AuthClient['signUp'] = async ({ email }) => {
    const identities = email === 'new@example.com' ? [{}] : []
    return { data: { user: { identities }, session: null }, error: null }
  }
  const { store } = open({ signUp })
  const sendRequest = (email: string) => store.signUpWithPassword(email, 'a good secret')
  expect(await sendRequest('new@example.com')).toEqual({ ok: true, value: { needsEmailConfirmation: true } })
  expect(await sendRequest('ana@example.com')).toEqual({ ok: false, reason: 'User already registered' })
})
