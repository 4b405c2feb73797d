import { afterEach, expect, test, vi } from 'vitest'
import { createSupabaseBrowserClient } from './backendClient'
import { fetchWatchingSession, onSessionSign, type SessionSign } from './sessionSigns'

afterEach(() => vi.unstubAllGlobals())

const rest = 'https://cards.test/rest/v1/rpc/wallet'
const renewal = 'https://cards.test/auth/v1/token?grant_type=refresh_token'

test.each<[string, number, unknown, SessionSign[]]>([
  [rest, 401, { code: 'PGRST301', message: 'JWT expired' }, [{ kind: 'token-refused', token: 't1' }]],
  [rest, 401, { code: 'PGRST303', message: 'JWT expired' }, [{ kind: 'token-refused', token: 't1' }]],
  [rest, 401, { code: '42501', message: 'not signed in' }, []],
  [rest, 500, { code: 'PGRST301' }, []],
  [renewal, 400, { code: 'refresh_token_not_found' }, [{ kind: 'session-over' }]],
  [renewal, 503, 'busy', []],
])('%s answered with %i %j', async (address, status, body, signs) => {
  vi.stubGlobal('fetch', async () => Response.json(body, { status }))
  const heard: SessionSign[] = []
  const stop = onSessionSign((sign) => heard.push(sign))
  const answer = await fetchWatchingSession(address, { headers: { Authorization: 'Bearer t1' } })
  stop()
  expect(heard).toEqual(signs)
  expect(await answer.json(), 'the caller reads it as well').toEqual(body)
})

test('a backend that is busy or out of order signs nobody out', async () => {
  const tokenUntil = (exp: number) => `e30.${btoa(JSON.stringify({ sub: 'ann', exp }))}.c2ln`
  const soon = Math.floor(Date.now() / 1000) + 3600
  const renewed = { access_token: tokenUntil(soon), refresh_token: 'r2', expires_in: 3600, user: { id: 'ann' } }
  const answers = [
    Response.json({ code: 'over_request_rate_limit' }, { status: 429 }),
    Response.json({ code: 'XX000' }, { status: 500 }),
    new Response('<h1>One moment</h1>', { status: 403 }),
  ]
  vi.stubGlobal('fetch', async () => answers.shift() ?? Response.json(renewed))
  const heard: SessionSign[] = []
  const stop = onSessionSign((sign) => heard.push(sign))
  const { auth } = createSupabaseBrowserClient({ url: 'https://cards.test', publishableKey: 'key' })
  const { data } = await auth.setSession({ access_token: tokenUntil(1), refresh_token: 'r1' })
  stop()
  await auth.stopAutoRefresh()
  expect(data.session?.refresh_token).toBe('r2')
  expect(heard).toEqual([])
})
