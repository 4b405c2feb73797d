// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createSupabaseBrowserClient } from '../../shell/backend/backendClient'
import { createPhoneAuthBackend } from '../phone/phoneAuthBackend'
import { createAuthStore } from './createAuthStore'
import { whenStored } from './storedSession'

const url = 'https://cards.test'
/**
 * The Supabase client names its entry after the first part of the host, here "cards", so this key
 * and `url` must change together.
 */
const STORED_KEY = 'sb-cards-auth-token'

/**
 * The id doubles as token subject, refresh token and e-mail name, so the backend below can tell
 * from any of them who is asking. A negative lifetime gives a session that has already expired.
 */
function sessionOf(id: string, lifetimeSeconds = 3600) {
  const expires_at = Math.floor(Date.now() / 1000) + lifetimeSeconds
  return {
    access_token: `e30.${btoa(JSON.stringify({ sub: id, exp: expires_at }))}.c2ln`,
    refresh_token: id,
    token_type: 'bearer',
    expires_in: lifetimeSeconds,
    expires_at,
    user: { id, email: `${id}@example.com`, phone: '919876543210' },
  }
}

const claimsOf = (token: string) => JSON.parse(atob(token.split('.')[1] ?? ''))

/** A backend on a slow connection. `delayOf` returns after how many milliseconds it responds. */
function startBackend(delayOf: (request: string) => number) {
  // Players whose logout was accepted. A logout with an expired token is refused and leaves no
  // entry here.
  const signedOut: string[] = []
  const sent: string[] = []
  /** The players as whom procedures were called. */
  const senders: unknown[] = []
  // Runs when the delay is over, not when the request is sent, so a token can expire on the way.
  const respond = (request: string, { body, headers }: RequestInit) => {
    if (request.includes('/rpc/')) {
      const token = new Headers(headers).get('authorization') ?? ''
      // The publishable key `k` contains no dot, unlike a player's token. A call without a session
      // is therefore recorded as undefined.
      senders.push(token.includes('.') ? claimsOf(token).sub : undefined)
      return Response.json({})
    }
    if (request.includes('/logout')) {
      const { sub, exp } = claimsOf(new Headers(headers).get('authorization') ?? '')
      if (exp * 1000 < Date.now()) return Response.json({ code: 'bad_jwt' }, { status: 403 })
      signedOut.push(sub)
      return new Response(null, { status: 204 })
    }
    const { refresh_token, email = 'ana' } = JSON.parse(String(body))
    return Response.json(sessionOf(refresh_token ?? email.split('@')[0]))
  }
  const send = (input: string, init: RequestInit = {}) =>
    new Promise((resolve, reject) => {
      const request = `${input.replace(url, '')} ${init.body ?? ''}`
      sent.push(request)
      // An abort rejects the promise but does not stop this timer, so the backend still handles a
      // request on which the client has given up.
      setTimeout(() => resolve(respond(request, init)), delayOf(request))
      init.signal?.addEventListener('abort', () => reject(new DOMException('Aborted', 'AbortError')))
    })
  // Must come before the client is made, because the client may renew a stored session as soon as
  // it starts.
  vi.stubGlobal('fetch', send)
  const client = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  const { auth } = client
  const store = createAuthStore({ getClient: () => auth, whenStored })
  store.subscribe(() => {})
  return { client, auth, store, signedOut, sent, senders }
}

const storedUserId = () => JSON.parse(localStorage.getItem(STORED_KEY) ?? 'null')?.user.id

beforeEach(() => {
  // This replaces Date as well, so advancing the timers also makes tokens expire.
  vi.useFakeTimers()
  vi.stubEnv('VITE_LOCAL_BACKEND', '')
  vi.stubEnv('VITE_BACKEND_URL', url)
  vi.stubEnv('VITE_BACKEND_PUBLISHABLE_KEY', 'k')
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  localStorage.clear()
  vi.useRealTimers()
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// Renewal and logout together take 11,000 ms or 12,300 ms, but the sign-out has to finish for the
// player within 8000 ms. The logout response therefore arrives after Ben has begun to sign in.
test.each([
  ['has expired during the visit', 6000, 5000, false],
  ['had expired before the visit', 12_000, 300, true],
])('a slow sign-out with a token that %s does not end the next session', async (_, renewalMs, logoutMs, isOld) => {
  const expire = () => localStorage.setItem(STORED_KEY, JSON.stringify(sessionOf('ana', -10)))
  if (isOld) expire()
  else localStorage.setItem(STORED_KEY, JSON.stringify(sessionOf('ana')))
  const { store, signedOut } = startBackend((request) => {
    if (request.includes('refresh_token')) return renewalMs
    return request.includes('/logout') ? logoutMs : 100
  })
  await vi.advanceTimersByTimeAsync(300)
  expire()
  const leaving = store.signOut()
  await vi.advanceTimersByTimeAsync(8000)
  // Nothing moves the clock any more, so this would hang if the sign-out waited for the slow
  // responses.
  await leaving
  expect([store.getSnapshot().status, storedUserId()]).toEqual(['anonymous', undefined])
  void store.signInWithPassword('ben@example.com', 'a good secret')
  await vi.advanceTimersByTimeAsync(40_000)
  expect([store.getSnapshot().user?.id, storedUserId()]).toEqual(['ben', 'ben'])
  // The backend accepts only an unexpired token, so Ana's has to be renewed before the logout. An
  // entry for Ben would mean that the late logout had used his session.
  expect(signedOut, 'the session has also ended in the backend').toEqual(['ana'])
})

test('requests that wait for a new token during a sign-out are not sent as the next player', async () => {
  localStorage.setItem(STORED_KEY, JSON.stringify(sessionOf('ana', -10)))
  const { client, store, senders } = startBackend((request) => (request.includes('refresh_token') ? 12_000 : 100))
  // Supabase sends a procedure call only when `then` is called, so the empty callback is what
  // starts it.
  const requests = ['unlock_deck_v1', 'unlock_card_back_v1'].map((name) => client.rpc(name).then(() => {}))
  await vi.advanceTimersByTimeAsync(300)
  void store.signOut()
  await vi.advanceTimersByTimeAsync(300)
  // Only 600 ms have passed, so the renewal, which takes 12 seconds, is still on its way when Ben
  // signs in.
  void store.signInWithPassword('ben@example.com', 'a good secret')
  await vi.advanceTimersByTimeAsync(40_000)
  await Promise.all(requests)
  expect(store.getSnapshot().user?.id).toBe('ben')
  // Both calls go out with the key alone, neither as Ana, who has left, nor as Ben.
  expect(senders).toEqual([undefined, undefined])
})

const LOST = expect.stringContaining('Network error')

test.each<[string, (backend: ReturnType<typeof startBackend>) => Promise<{ ok: boolean }>, unknown]>([
  ['a password', ({ store }) => store.signInWithPassword('ana@example.com', 'a good secret'), LOST],
  ['a new account', ({ store }) => store.signUpWithPassword('ana@example.com', 'a good secret'), LOST],
  [
    'a code by phone',
    ({ auth }) => createPhoneAuthBackend(auth).verifyOtp('+919876543210', '123456', 0),
    'backend_unavailable',
  ],
])(
  'after the message that the sign-in with %s has failed, a late response signs nobody in',
  async (_, signIn, reason) => {
    const backend = startBackend(() => 20_000)
    const onResult = vi.fn()
    void signIn(backend).then(onResult)
    // The request has to be on its way first, so that the following 15 seconds count from its
    // start.
    await vi.waitFor(() => expect(backend.sent).toHaveLength(1))
    await vi.advanceTimersByTimeAsync(15_000)
    expect(onResult).toHaveBeenCalledWith({ ok: false, reason })
    // The response comes after 20 seconds and holds a valid session for Ana. This step passes that
    // moment, 5 seconds after the failure was reported at the latest.
    await vi.advanceTimersByTimeAsync(10_000)
    expect([backend.store.getSnapshot().status, storedUserId()]).toEqual(['anonymous', undefined])
  },
)
