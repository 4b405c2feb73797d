import { afterEach, expect, test, vi } from 'vitest'
import { createSupabaseBrowserClient } from './backendClient'
import { clientStorage, deleteSession } from './clientStorage'
import { fetchWithTokenRenewal, onSessionOver } from './sessionEvents'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const procedureUrl = 'https://cards.test/rest/v1/rpc/wallet'
const renewal = 'https://cards.test/auth/v1/token?grant_type=refresh_token'
const expired = { code: 'PGRST301', message: 'JWT expired' }

test.each<[string, number, unknown, string[], boolean]>([
  [procedureUrl, 401, expired, ['t1', 't2'], false],
  [procedureUrl, 401, { code: 'PGRST303' }, ['t1', 't2'], false],
  [procedureUrl, 401, { code: '42501', message: 'not signed in' }, ['t1'], false],
  [procedureUrl, 500, expired, ['t1'], false],
  ['https://cards.test/auth/v1/logout', 401, expired, ['t1'], false],
  [renewal, 400, { code: 'refresh_token_not_found' }, ['t1'], true],
  [renewal, 503, 'busy', ['t1'], false],
])('%s with the response %i %j', async (url, status, body, tokens, isOver) => {
  const sentTokens: unknown[] = []
  vi.stubGlobal('fetch', async (_: unknown, { headers }: RequestInit) => {
    sentTokens.push(new Headers(headers).get('authorization')?.slice('Bearer '.length))
    return Response.json(body, { status })
  })
  const hearEnd = vi.fn()
  const stop = onSessionOver(hearEnd)
  const send = fetchWithTokenRenewal(async () => 't2')
  const session = JSON.stringify({ refresh_token: crypto.randomUUID() })
  const request = { headers: { Authorization: 'Bearer t1' }, body: session }
  clientStorage.setItem('sb-cards-auth-token', session)
  const response = await send(url, request)
  expect(sentTokens).toEqual(tokens)
  expect(hearEnd.mock.calls.length > 0).toBe(isOver)
  expect(await response.json(), 'the caller reads it as well').toEqual(body)
  deleteSession()
  await send(url, request)
  stop()
  expect(hearEnd.mock.calls.length, 'the next player does not read that the session has ended').toBe(isOver ? 1 : 0)
})

test('a session that was ended on another device is reported, also if the client deletes it before the renewal is refused', async () => {
  const { auth } = createSupabaseBrowserClient({ url: 'https://cards.test', publishableKey: 'key' })
  const session = { access_token: 'a.b.c', refresh_token: 'r9', expires_at: 4e9, user: { id: 'ann' } }
  clientStorage.setItem('sb-cards-auth-token', JSON.stringify(session))
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.includes('/user')) return Response.json({ error_code: 'session_not_found' }, { status: 403 })
    await new Promise((resolve) => setTimeout(resolve, 50))
    return Response.json({ code: 'refresh_token_not_found' }, { status: 400 })
  })
  const hearEnd = vi.fn()
  const stop = onSessionOver(hearEnd)
  const renewal = auth.refreshSession()
  await auth.getUser('a.b.c')
  expect(hearEnd, 'when the client deletes it').toHaveBeenCalledTimes(1)
  await renewal
  stop()
  expect(hearEnd, 'when the renewal is refused').toHaveBeenCalledTimes(2)
})

test('requests with an expired token succeed after a single renewal', async () => {
  const tokens = ['old', 'new'].map(
    (name) => `e30.${btoa(JSON.stringify({ name, exp: 4e9 })).replaceAll('=', '')}.c2ln`,
  )
  let renewals = 0
  vi.stubGlobal('fetch', async (input: unknown, init?: RequestInit) => {
    const url = String(input)
    if (url.includes('/user')) return Response.json({ id: 'ann' })
    if (url.includes('/token')) {
      renewals += 1
      return Response.json({ access_token: tokens[1], refresh_token: 'r2', expires_in: 3600, user: { id: 'ann' } })
    }
    const isFresh = new Headers(init?.headers).get('authorization') === `Bearer ${tokens[1]}`
    return isFresh ? Response.json([{ coins: 5 }]) : Response.json(expired, { status: 401 })
  })
  const client = createSupabaseBrowserClient({ url: 'https://cards.test', publishableKey: 'key' })
  await client.auth.setSession({ access_token: tokens[0] ?? '', refresh_token: 'r1' })
  const answers = await Promise.all([client.rpc('wallet'), client.rpc('streak'), client.from('clubs').select()])
  await client.auth.stopAutoRefresh()
  expect(answers.map(({ data }) => data)).toEqual(Array(3).fill([{ coins: 5 }]))
  expect(renewals).toBe(1)
})

test.each([-20, 20])(
  'the session’s expiry time is correct on a device whose clock is %i minutes off',
  async (minutesOff) => {
    const serverTime = 1_800_000_000
    vi.useFakeTimers({ now: (serverTime + minutesOff * 60) * 1000, toFake: ['Date'] })
    vi.stubGlobal('fetch', async () => Response.json({ expires_in: 3600, expires_at: serverTime + 3600 }))
    const session = await (await fetchWithTokenRenewal(async () => undefined)(renewal)).json()
    expect(session.expires_at - Date.now() / 1000).toBe(3600)
  },
)

test('temporary backend errors do not sign the player out', async () => {
  const tokenUntil = (exp: number) => `e30.${btoa(JSON.stringify({ sub: 'ann', exp }))}.c2ln`
  const expiresAt = Math.floor(Date.now() / 1000) + 3600
  const renewedSession = {
    access_token: tokenUntil(expiresAt),
    refresh_token: 'r2',
    expires_in: 3600,
    user: { id: 'ann' },
  }
  const answers = [
    Response.json({ code: 'over_request_rate_limit' }, { status: 429 }),
    Response.json({ code: 'XX000' }, { status: 500 }),
    new Response('<h1>One moment</h1>', { status: 403 }),
  ]
  vi.stubGlobal('fetch', async () => answers.shift() ?? Response.json(renewedSession))
  const hearEnd = vi.fn()
  const stop = onSessionOver(hearEnd)
  const { auth } = createSupabaseBrowserClient({ url: 'https://cards.test', publishableKey: 'key' })
  const { data } = await auth.setSession({ access_token: tokenUntil(1), refresh_token: 'r1' })
  stop()
  await auth.stopAutoRefresh()
  expect(data.session?.refresh_token).toBe('r2')
  expect(hearEnd).not.toHaveBeenCalled()
})
