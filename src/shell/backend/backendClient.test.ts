// @vitest-environment happy-dom
import type { SupabaseClient } from '@supabase/supabase-js'
import { afterEach, expect, test, vi } from 'vitest'
import {
  __resetSupabaseBrowserClientForTests,
  createSupabaseBrowserClient,
  getSupabaseBrowserClient,
  isSupabaseConfigured,
} from './backendClient'
import { resolveBackendConfig } from './backendConfig'
import { endLocalSession, readSessionText } from './clientStorage'
import { fetchConfirmedUser } from './fetchConfirmedUser'
import { renewToken } from './renewToken'

afterEach(() => {
  __resetSupabaseBrowserClientForTests()
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const url = 'https://cards.test'
const session = {
  access_token: 'a.b.c',
  refresh_token: 'r',
  token_type: 'bearer',
  expires_in: 3600,
  user: { id: 'u' },
}
const sessionOf = (id: string) => ({
  ...session,
  access_token: `e30.${btoa(JSON.stringify({ sub: id }))}.c2ln`,
  refresh_token: id,
  user: { id },
})

test.each([
  [{}, 'VITE_BACKEND_URL is not set'],
  [{ url: 'https://your-project-ref.supabase.co', publishableKey: 'k' }, 'VITE_BACKEND_URL is still the'],
  [{ url: ' http://cards.test ', publishableKey: 'k' }, 'must start with "https://". Got: http://cards.test'],
  [{ url: 'HTTPS://cards.test', publishableKey: 'k' }, 'must start with "https://". Got: HTTPS://cards.test'],
  [{ url }, 'VITE_BACKEND_PUBLISHABLE_KEY (or legacy VITE_BACKEND_ANON_KEY) is not set'],
  [{ url, publishableKey: ' ', anonKey: 'legacy' }, 'VITE_BACKEND_PUBLISHABLE_KEY (or legacy'],
  [{ url, anonKey: 'eyJhbGciOiJIUzI1NiJ9.YOUR_PROJECT_PAYLOAD.YOUR_PROJECT_SIGNATURE' }, 'key is still the'],
])('invalid settings %j throw a helpful error', (settings, message) => {
  expect(isSupabaseConfigured(settings)).toBe(false)
  expect(() => createSupabaseBrowserClient(settings)).toThrow(message)
})

test('spaces around the settings, and a slash at the end of the URL, are removed', () => {
  expect(resolveBackendConfig({ url: ` ${url}/ `, publishableKey: ' k ' })).toEqual({ url, anonKey: 'k' })
})

test('after a failure the client can be created again, and is then shared', () => {
  vi.stubEnv('VITE_LOCAL_BACKEND', '')
  vi.stubEnv('VITE_BACKEND_URL', '')
  expect(() => getSupabaseBrowserClient()).toThrow('not set')
  vi.stubEnv('VITE_BACKEND_URL', ` ${url} `)
  vi.stubEnv('VITE_BACKEND_ANON_KEY', 'legacy')
  const sharedClient = getSupabaseBrowserClient()
  expect(getSupabaseBrowserClient()).toBe(sharedClient)
  __resetSupabaseBrowserClientForTests()
  expect(getSupabaseBrowserClient()).not.toBe(sharedClient)
})

type LateResponse = {
  request: (client: SupabaseClient) => PromiseLike<unknown>
  path: string
  status: number
  body: object
}
const CHANGE: LateResponse = {
  request: ({ auth }) => auth.updateUser({ data: { chosen_name: 'Ana' } }),
  path: '/auth/v1/user',
  status: 200,
  body: { id: 'sister' },
}

test.each<[string, string | undefined, LateResponse]>([
  ['a change of the account', undefined, CHANGE],
  ['a change of the account', 'brother', CHANGE],
  [
    'a refused request for the account',
    'brother',
    { request: fetchConfirmedUser, path: '/auth/v1/user', status: 403, body: { error_code: 'session_not_found' } },
  ],
  [
    'a refused renewal',
    'brother',
    {
      request: ({ auth }) => renewToken(auth, sessionOf('sister').access_token),
      path: 'grant_type=refresh_token',
      status: 400,
      body: { error_code: 'refresh_token_not_found' },
    },
  ],
  [
    'a refused purchase',
    'brother',
    {
      request: (client) => client.rpc('unlock_deck_v1'),
      path: '/rpc/unlock_deck_v1',
      status: 401,
      body: { code: 'PGRST301' },
    },
  ],
])('after a sign-out, the late response to %s has no effect on the next player: %s', async (_, nextPlayer, late) => {
  let respond = () => {}
  const response = new Promise<Response>((resolve) => {
    respond = () => resolve(Response.json(late.body, { status: late.status }))
  })
  const senders: unknown[] = []
  vi.stubGlobal('fetch', async (url: string, { body, headers }: RequestInit) => {
    if (url.includes('/logout')) return new Response(null, { status: 204 })
    if (!url.includes(late.path)) return Response.json(sessionOf(JSON.parse(String(body)).password))
    senders.push(new Headers(headers).get('authorization'))
    return response
  })
  const client = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  const { auth } = client
  const signIn = (id: string) => auth.signInWithPassword({ email: 'a@example.com', password: id })
  await signIn('sister')
  const result = Promise.resolve(late.request(client))
  await vi.waitFor(() => expect(senders).toHaveLength(1))
  await auth.signOut({ scope: 'local' })
  if (nextPlayer) await signIn(nextPlayer)
  respond()
  await result
  expect((await auth.getSession()).data.session?.user.id).toBe(nextPlayer)
  expect(senders, 'the next player repeats no request').toHaveLength(1)
})

test('a late refusal during the renewal of the next player’s session does not return that player’s token', async () => {
  vi.stubGlobal('fetch', async () => Response.json(sessionOf('brother')))
  const { auth } = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  await auth.signInWithPassword({ email: 'a@example.com', password: 'p' })
  const tokens = ['brother', 'sister'].map((id) => sessionOf(id).access_token)
  expect(await Promise.all(tokens.map((token) => renewToken(auth, token)))).toEqual([tokens[0], undefined])
})

test('a renewal that gets no response is cancelled and repeated, so that requests do not wait for it forever', async () => {
  vi.useFakeTimers()
  const send = vi.fn(async (_url: string, { signal }: RequestInit): Promise<Response> => {
    if (send.mock.calls.length > 1) return Response.json(session)
    return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  })
  vi.stubGlobal('fetch', send)
  localStorage.setItem('sb-cards-auth-token', JSON.stringify({ ...session, expires_at: 1 }))
  const onSession = vi.fn()
  void createSupabaseBrowserClient({ url, publishableKey: 'k' }).auth.getSession().then(onSession)
  await vi.advanceTimersByTimeAsync(14_000)
  expect(onSession).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(2000)
  expect(onSession.mock.calls[0]?.[0].data.session?.user.id).toBe('u')
  localStorage.clear()
  vi.useRealTimers()
})

test('players can sign in even if the browser blocks storage and locks', async () => {
  const refuse = () => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  }
  vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(refuse)
  vi.stubGlobal('navigator', { locks: { request: async () => refuse() } })
  vi.stubGlobal('fetch', async () => Response.json(session))
  const { auth } = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  const { error } = await auth.signInWithPassword({ email: 'a@example.com', password: 'a good secret' })
  expect(error).toBeNull()
  expect((await auth.getSession()).data.session?.refresh_token).toBe('r')
  await endLocalSession(auth)
  expect((await auth.getSession()).data.session).toBeNull()
})

test('a session that is left over from another backend does not hide that of the player who signs in', async () => {
  localStorage.setItem('sb-former-auth-token', JSON.stringify(sessionOf('former')))
  vi.stubGlobal('fetch', async () => Response.json(sessionOf('new')))
  const { auth } = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  await auth.signInWithPassword({ email: 'a@example.com', password: 'a good secret' })
  expect(JSON.parse(readSessionText() ?? '').user.id).toBe('new')
})

test('players can sign in, and stay signed in, while storage is full', async () => {
  const { auth } = createSupabaseBrowserClient({ url, publishableKey: 'k' })
  const signIn = () => auth.signInWithPassword({ email: 'a@example.com', password: 'a good secret' })
  const currentToken = async () => (await auth.getSession()).data.session?.refresh_token
  const answers = ['first', 'renewed', 'second']
  vi.stubGlobal('fetch', async () => Response.json({ ...session, refresh_token: answers.shift() }))
  await signIn()
  const fullStorage = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('The quota has been exceeded.', 'QuotaExceededError')
  })
  await auth.refreshSession()
  expect(await currentToken(), 'after a renewal').toBe('renewed')
  await endLocalSession(auth)
  expect(await currentToken()).toBeUndefined()
  expect((await signIn()).error).toBeNull()
  expect(await currentToken()).toBe('second')
  fullStorage.mockRestore()
  localStorage.setItem(
    'sb-cards-auth-token',
    JSON.stringify({ ...session, refresh_token: 'other tab', expires_at: 4e9 }),
  )
  expect(await currentToken(), 'after another player has signed in in another tab').toBe('other tab')
})
