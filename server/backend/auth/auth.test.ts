import { readFile } from 'node:fs/promises'
import { request } from 'node:http'
import type { Transaction } from '@electric-sql/pglite'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { openDatabase } from '../openDatabase'
import { startTestBackend, type TestBackend } from '../startTestBackend'
import { createCodes } from './codes'
import { hashPassword, isPassword } from './passwords'
import { createSessions } from './sessions'
import { createTokens } from './tokens'

vi.mock('./passwords', { spy: true })

let server: TestBackend
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startTestBackend()
})
afterAll(() => server.close())

const codeIn = (link: string | null | undefined) => new URL(link ?? '').searchParams.get('code') ?? ''
const tokenIn = (link = '') => new URLSearchParams(new URL(link).hash.slice(1)).get('token_hash') ?? ''

/** Returns the link that earlier versions sent. It redeems its code when it is opened. */
function earlierLink(link: string | undefined, type = '') {
  const query = new URLSearchParams({ redirect_to: `${server.origin}/signin`, code: tokenIn(link), type })
  return new URL(`/backend/auth/v1/verify?${query}`, link)
}

describe('accounts', () => {
  it('signs up, updates the profile, signs in again, and returns an error for each invalid input', async () => {
    const client = server.newClient()
    const email = 'Nimali.Perera@example.com'
    const short = await client.auth.signUp({ email, password: 'short' })
    expect(short.error?.message).toBe('Password should be at least 8 characters')
    const longPasswordResult = await client.auth.signUp({ email, password: 'x'.repeat(73) })
    expect(longPasswordResult.error?.message).toBe('Password cannot be longer than 72 characters')
    const names = { name: 'Nimali Perera', full_name: 'Nimali Perera' }
    const options = { data: { city: 'Galle', ...names } }
    const { data } = await client.auth.signUp({ email, password: 'long enough', options })
    expect(data.session?.user).toMatchObject({
      email: 'nimali.perera@example.com',
      user_metadata: { city: 'Galle' },
      app_metadata: { provider: 'email', providers: ['email'] },
    })
    const profile = await client.from('profiles').select('display_name').eq('auth_user_id', data.user?.id).single()
    expect(profile.data, 'names that the player has not chosen stay private').toEqual({ display_name: 'Player' })
    await client.auth.updateUser({ data: { chosen_name: 'Queen of Galle' } })
    await client.auth.updateUser({ data: names })
    const renamed = await client.from('profiles').select('display_name').eq('auth_user_id', data.user?.id).single()
    expect(renamed.data, 'the chosen name has priority').toEqual({ display_name: 'Queen of Galle' })

    const longData = { data: { city: 'x'.repeat(5000) } }
    expect((await client.auth.updateUser(longData)).error?.message).toContain('more than an account can hold')
    const commanding = await client.auth.signUp({ email: '\u001b[2Jx@example.com', password: 'long enough' })
    expect(commanding.error?.code).toBe('validation_failed')
    const secondSignUp = await server.newClient().auth.signUp({ email, password: 'long enough' })
    expect(secondSignUp.error?.message).toBe('User already registered')
    const wrongPasswordResult = await server.newClient().auth.signInWithPassword({ email, password: 'not this one' })
    expect(wrongPasswordResult.error?.message).toBe('Invalid login credentials')
    const correctPasswordResult = await server.newClient().auth.signInWithPassword({ email, password: 'long enough' })
    expect(correctPasswordResult.data.user?.id).toBe(data.user?.id)
  })

  it('limits password guesses', async () => {
    await server.newPlayer('guessed')
    const guess = (password: string) =>
      server.newClient().auth.signInWithPassword({ email: 'guessed@example.com', password })
    for (let n = 0; n < 10; n += 1) await guess(`guess number ${n}`)
    expect((await guess('long enough')).error).toMatchObject({ message: 'Request rate limit reached', status: 429 })
  })

  it('can read files while many players sign in', async () => {
    let signedIn = 0
    const attempts = Array.from({ length: 20 }, async (_, n) => {
      await server.newClient().auth.signInWithPassword({ email: `crowd${n}@example.com`, password: 'a guess' })
      signedIn += 1
    })
    await readFile(new URL(import.meta.url))
    expect(signedIn).toBeLessThan(10)
    await Promise.all(attempts)
  })

  it('signs out on all devices', async () => {
    const { client } = await server.newPlayer('leaver')
    const otherClient = server.newClient()
    await otherClient.auth.signInWithPassword({ email: 'leaver@example.com', password: 'long enough' })
    expect((await client.auth.signOut()).error).toBeNull()
    expect((await otherClient.rpc('init_signed_in_wallet_v1')).error?.code).toBe('PGRST301')
    expect((await otherClient.auth.getUser()).data.user).toBeNull()
    expect((await otherClient.auth.getSession()).data.session).toBeNull()
  })

  it('returns from a provider with a code that works once, and only in the same browser', async () => {
    const client = server.newClient()
    const consent = async (email: string, redirectTo = `${server.origin}/lobby`) => {
      const { data } = await client.auth.signInWithOAuth({ provider: 'google', options: { redirectTo } })
      expect(await (await fetch(data.url ?? '')).text()).toContain('Continue with Google')
      const body = new URLSearchParams({ name: 'Ruwan', email })
      const response = await fetch(data.url ?? '', { method: 'POST', body, redirect: 'manual' })
      return response.headers.get('location') ?? ''
    }
    const redirectUrl = await consent('ruwan@example.com')
    expect(redirectUrl).toMatch(`${server.origin}/lobby?code=`)
    expect((await server.newClient().auth.exchangeCodeForSession(codeIn(redirectUrl))).error).not.toBeNull()
    const { data } = await client.auth.exchangeCodeForSession(codeIn(redirectUrl))
    expect(data.user).toMatchObject({ user_metadata: { name: 'Ruwan' }, app_metadata: { provider: 'google' } })
    expect((await client.auth.exchangeCodeForSession(codeIn(redirectUrl))).error).not.toBeNull()

    expect(await consent('ruwan@example.com', 'https://elsewhere.example/lobby')).toMatch(`${server.origin}/lobby?`)
    await server.newPlayer('passworded')
    expect(await consent('passworded@example.com')).toContain('error_description=User+already+registered')
  })

  it('sets a new password with the code of an e-mail, once, and does not reveal which accounts exist', async () => {
    await server.newPlayer('forgetful')
    const thief = server.newClient()
    await thief.auth.signInWithPassword({ email: 'forgetful@example.com', password: 'long enough' })
    const redirectTo = `${server.origin}/signin`
    const sendEmail = (email: string) => server.newClient().auth.resetPasswordForEmail(email, { redirectTo })
    expect((await sendEmail('nobody@example.com')).error).toBeNull()
    expect((await sendEmail('forgetful@example.com')).error).toBeNull()
    const { to, link } = await server.newestMessage()
    expect([to, link]).toEqual(['forgetful@example.com', expect.stringContaining(`${redirectTo}#token_hash=`)])
    const token_hash = tokenIn(link)
    const client = server.newClient()
    const { data } = await client.auth.verifyOtp({ type: 'recovery', token_hash })
    expect(data.user?.email).toBe('forgetful@example.com')
    const secondVisit = await server.newClient().auth.verifyOtp({ type: 'recovery', token_hash })
    expect(secondVisit.error?.code).toBe('otp_expired')
    expect((await client.auth.updateUser({ password: 'long enough' })).error?.code).toBe('same_password')
    expect((await client.auth.updateUser({ password: 'quite another' })).error).toBeNull()
    expect((await thief.auth.refreshSession()).data.session).toBeNull()
    expect((await client.auth.getUser()).error).toBeNull()
    const signIn = (password: string) =>
      server.newClient().auth.signInWithPassword({ email: 'forgetful@example.com', password })
    expect((await signIn('long enough')).error).not.toBeNull()
    expect((await signIn('quite another')).error).toBeNull()
  })

  it('gives nobody who knows the old password a way in while the owner saves a new one', async () => {
    const email = 'contested@example.com'
    await server.newPlayer('contested')
    const signIn = async (password: string) => {
      const client = server.newClient()
      const { error } = await client.auth.signInWithPassword({ email, password })
      return { client, error }
    }
    const openLink = async () => {
      await server.newClient().auth.resetPasswordForEmail(email)
      const client = server.newClient()
      await client.auth.verifyOtp({ type: 'recovery', token_hash: tokenIn((await server.newestMessage()).link) })
      return client
    }
    const owner = await openLink()
    const save = async (password: string) => expect((await owner.auth.updateUser({ password })).error).toBeNull()
    vi.mocked(isPassword).mockImplementationOnce(async () => {
      await save('the first new one')
      return true
    })
    expect((await signIn('long enough')).error?.message).toBe('Invalid login credentials')

    const other = await openLink()
    vi.mocked(hashPassword).mockImplementationOnce(async () => {
      await save('the second new one')
      return 'a hash'
    })
    expect((await other.auth.updateUser({ password: 'a late one' })).error?.name).toBe('AuthSessionMissingError')

    const { client, error } = await signIn('the second new one')
    expect(error).toBeNull()
    const change = await client.auth.updateUser({ password: 'one without a link' })
    expect(change.error?.code).toBe('reauthentication_needed')
  })

  it('opens links for a new password from earlier versions, which redeem their code at once', async () => {
    await server.newPlayer('traveller')
    await server.newClient().auth.resetPasswordForEmail('traveller@example.com')
    const link = earlierLink((await server.newestMessage()).link, 'recovery')
    const openLink = async () => new URL((await fetch(link, { redirect: 'manual' })).headers.get('location') ?? '')
    const page = await openLink()
    expect(page.href).toMatch(`${server.origin}/signin#access_token=`)
    const { access_token = '', refresh_token = '' } = Object.fromEntries(new URLSearchParams(page.hash.slice(1)))
    const { data } = await server.newClient().auth.setSession({ access_token, refresh_token })
    expect(data.user?.email).toBe('traveller@example.com')
    expect((await openLink()).searchParams.get('error_code')).toBe('otp_expired')
  })

  it('sends no code to a forged host name', async () => {
    await server.newPlayer('victim')
    const sendRequest = (path: string, body?: object, host = 'evil.example') =>
      new Promise<string>((resolve, reject) => {
        const headers = { host, 'content-type': 'application/json' }
        const clientRequest = request(
          `${server.origin}/backend/${path}`,
          { method: body ? 'POST' : 'GET', headers },
          (response) => {
            response.setEncoding('utf8').once('data', resolve)
          },
        )
        clientRequest.on('error', reject).end(body && JSON.stringify(body))
      })
    const challenge = { code_challenge: 'x', code_challenge_method: 'plain' }
    const redirectUrl = encodeURIComponent('http://evil.example/signin')
    await sendRequest(`auth/v1/recover?redirect_to=${redirectUrl}`, { email: 'victim@example.com', ...challenge })
    const { to, link } = await server.newestMessage()
    expect([to, new URL(link ?? '').hostname]).toEqual(['victim@example.com', 'localhost'])
    expect(await sendRequest('auth/v1/authorize?provider=google', undefined, '[')).toContain('not written correctly')
  })

  it('shows nobody without the service key the links and codes that were sent, not even on the same computer', async () => {
    await server.newClient().auth.signInWithOtp({ phone: '+94770000000' })
    const { token } = await server.newPlayer('curious')
    const readOutbox = async (apikey: string) => {
      const headers = { apikey, accept: 'text/html' }
      const response = await fetch(`${server.origin}/backend/outbox`, { headers })
      return [response.status, (await response.text()).includes('+94770000000')]
    }
    for (const key of ['', 'local', token]) expect(await readOutbox(key)).toEqual([403, false])
    expect(await readOutbox(await server.serviceKey())).toEqual([200, true])
  })

  it('signs in with a code from a text message', async () => {
    const client = server.newClient()
    const requestCode = (phone: string) => client.auth.signInWithOtp({ phone })
    const verify = (token: string) => client.auth.verifyOtp({ phone: '+94 77 123 4567', token, type: 'sms' })
    await requestCode('+94 77 123 4567')
    const { code = '' } = await server.newestMessage()
    expect((await verify(code === '000000' ? '000001' : '000000')).error?.code).toBe('otp_expired')
    const { data } = await verify(code)
    expect(data.user).toMatchObject({ phone: '94771234567', app_metadata: { provider: 'phone' } })
    expect((await verify(code)).error?.code).toBe('otp_expired')

    await requestCode('+94771234567')
    const newer = await server.newestMessage()
    for (let n = 0; n < 5; n += 1) await verify('wrong')
    expect((await verify(newer.code ?? '')).error?.code).toBe('otp_expired')
    await requestCode('+94771234567')
    expect((await requestCode('+94771234567')).error?.code).toBe('over_sms_send_rate_limit')
  })
})

describe('if e-mail addresses have to be confirmed', () => {
  let strict: TestBackend
  beforeAll(async () => {
    vi.stubEnv('CONFIRM_EMAIL', '1')
    strict = await startTestBackend()
    vi.unstubAllEnvs()
  })
  afterAll(() => strict.close())

  const signUp = (account: { email: string; password: string }, data = {}) =>
    strict.newClient().auth.signUp({ ...account, options: { emailRedirectTo: `${strict.origin}/signin`, data } })
  const signIn = (account: { email: string; password: string }) => strict.newClient().auth.signInWithPassword(account)

  it('allows no sign-in before that, and the codes of all e-mails work until one is used', async () => {
    const account = { email: 'slow@example.com', password: 'long enough' }
    const { data } = await signUp(account)
    expect([data.session, data.user?.email]).toEqual([null, account.email])
    const firstToken = tokenIn((await strict.newestMessage()).link)
    // Players sign up again if the first e-mail is late.
    await signUp(account)
    const secondToken = tokenIn((await strict.newestMessage()).link)
    expect((await signIn(account)).error?.message).toBe('Email not confirmed')
    const client = strict.newClient()
    const confirm = (token_hash: string) => client.auth.verifyOtp({ type: 'signup', token_hash })
    expect((await confirm(firstToken)).data.session?.user.email).toBe(account.email)
    expect((await confirm(secondToken)).error?.code).toBe('otp_expired')
    expect((await signIn(account)).error).toBeNull()
    const nextSignUp = await signUp(account)
    expect([nextSignUp.error, nextSignUp.data.user?.identities]).toEqual([null, []])
  })

  it('lets the owner of an address replace the password and the details of a stranger', async () => {
    const [stranger, owner] = ['first', 'second'].map((name) => ({
      email: 'eva@example.com',
      password: `the ${name} one`,
    }))
    if (!stranger || !owner) return
    await signUp(stranger, { chosen_name: 'Mallory', avatar_url: 'https://x.example/x.png' })
    await signUp(owner, { chosen_name: 'Eva' })
    const client = strict.newClient()
    const token_hash = tokenIn((await strict.newestMessage()).link)
    const { data } = await client.auth.verifyOtp({ type: 'signup', token_hash })
    // Like hosted backends, the first sign-up counts until the page stores other details.
    expect(data.user?.user_metadata.chosen_name).toBe('Mallory')
    expect(data.user?.identities?.[0]?.identity_data).not.toHaveProperty('avatar_url')
    const details = { chosen_name: 'Eva', avatar_url: null }
    const change = await client.auth.updateUser({ password: owner.password, data: details })
    expect(change.data.user?.user_metadata).toEqual({ chosen_name: 'Eva' })
    expect((await signIn(stranger)).error?.message).toBe('Invalid login credentials')
    expect((await signIn(owner)).error).toBeNull()
  })

  it('lets a provider sign in the owner of an address with which a stranger has signed up', async () => {
    const stranger = { email: 'gia@example.com', password: 'the first one' }
    const signedUp = await signUp(stranger)
    const client = strict.newClient()
    const redirectTo = `${strict.origin}/lobby`
    const { data } = await client.auth.signInWithOAuth({ provider: 'google', options: { redirectTo } })
    const body = new URLSearchParams({ name: 'Gia', email: stranger.email })
    const response = await fetch(data.url ?? '', { method: 'POST', body, redirect: 'manual' })
    const signedIn = await client.auth.exchangeCodeForSession(codeIn(response.headers.get('location') ?? ''))
    const { email, created_at } = signedIn.data.user ?? {}
    expect({ email, created_at }).toEqual({ email: stranger.email, created_at: signedUp.data.user?.created_at })
    expect((await signIn(stranger)).error?.message).toBe('Invalid login credentials')
  })

  it('opens links from earlier versions, which sign in only the browser of the sign-up', async () => {
    const account = { email: 'early@example.com', password: 'long enough' }
    const client = strict.newClient()
    await client.auth.signUp({ ...account, options: { emailRedirectTo: `${strict.origin}/signin` } })
    const link = earlierLink((await strict.newestMessage()).link)
    link.searchParams.set('redirect_to', `${strict.origin}/signin`)
    const redirectUrl = (await fetch(link, { redirect: 'manual' })).headers.get('location') ?? ''
    expect((await signIn(account)).error).toBeNull()
    expect((await strict.newClient().auth.exchangeCodeForSession(codeIn(redirectUrl))).error).not.toBeNull()
    expect((await client.auth.exchangeCodeForSession(codeIn(redirectUrl))).error).toBeNull()
  })
})

it('keeps a script from opening unlimited accounts, storing long challenges, or locking a player out', async () => {
  vi.stubEnv('GAME_BEHIND_PROXY', '1')
  const open = await startTestBackend()
  vi.unstubAllEnvs()
  const consent = async (ip: string, name: string, challenge = 'x') => {
    const response = await fetch(
      `${open.origin}/backend/auth/v1/authorize?provider=google&code_challenge=${challenge}`,
      {
        method: 'POST',
        body: new URLSearchParams({ name, email: `${name}@example.com` }),
        headers: { 'x-forwarded-for': ip },
        redirect: 'manual',
      },
    )
    return response.headers.get('location') ?? String(response.status)
  }
  expect(await consent('203.0.113.9', 'long', 'x'.repeat(5000))).toBe('400')
  // More than the limit of 500, because the quota recovers while the requests are running.
  const responses: string[] = []
  while (responses.length < 550)
    responses.push(...(await Promise.all([1, 2, 3, 4, 5].map((n) => consent('203.0.113.9', `script${n}`)))))
  const refusedResponses = responses.filter((response) => response.includes('over_request_rate_limit'))
  expect(refusedResponses.length).toBeGreaterThan(0)
  expect(refusedResponses.length).toBeLessThanOrEqual(50)
  expect(await consent('203.0.113.10', 'neighbour')).toContain('?code=')

  await open.newPlayer('guessed')
  const signIn = async (ip: string, password: string) => {
    const response = await fetch(`${open.origin}/backend/auth/v1/token?grant_type=password`, {
      method: 'POST',
      body: JSON.stringify({ email: 'guessed@example.com', password }),
      headers: { 'x-forwarded-for': ip },
    })
    return response.status
  }
  for (let n = 0; n < 10; n += 1) await signIn('203.0.113.9', `guess ${n}`)
  expect(await signIn('203.0.113.9', 'long enough')).toBe(429)
  expect(await signIn('203.0.113.10', 'long enough')).toBe(200)
  await open.close()
})

it('keeps a sender from flooding a player with messages, and from using up the quota of that player', async () => {
  vi.stubEnv('GAME_BEHIND_PROXY', '1')
  const open = await startTestBackend()
  vi.unstubAllEnvs()
  const sendRequest = async (ip: string, path: string, body: object) => {
    const response = await fetch(`${open.origin}/backend/auth/v1/${path}`, {
      method: 'POST',
      body: JSON.stringify({ code_challenge: 'x', ...body }),
      headers: { 'x-forwarded-for': ip },
    })
    return response.status
  }
  const [home, stranger] = ['203.0.113.10', '203.0.113.9']
  const sendRepeatedly = async (times: number, path: string, body: object) => {
    const statusCodes: number[] = []
    for (let n = 0; n < times; n += 1) statusCodes.push(await sendRequest(stranger, path, body))
    return statusCodes.filter((status) => status !== 429).length
  }
  await open.newPlayer('flooded')
  const email = 'flooded@example.com'
  expect([await sendRepeatedly(7, 'recover', { email }), await sendRequest(home, 'recover', { email })]).toEqual([
    5, 200,
  ])
  const phone = '+94771234567'
  expect([await sendRepeatedly(5, 'otp', { phone }), await sendRequest(home, 'otp', { phone })]).toEqual([3, 200])

  const { code: token } = await open.newestMessage()
  await sendRepeatedly(12, 'verify', { phone, token: 'a guess' })
  expect(await sendRequest(home, 'verify', { phone, token })).toBe(200)

  // Requests for many other accounts must not make the rate limiter forget this one.
  let acceptedCount = 0
  for (let n = 0; n < 110; n += 1)
    acceptedCount += await sendRepeatedly(1, 'recover', { email: `other${n}@example.com` })
  expect(acceptedCount).toBeLessThan(20)
  expect(await sendRequest(home, 'recover', { email })).toBe(200)
  // Like hosted backends, all players together receive 30 e-mails per hour.
  const otherRequests = Array.from({ length: 15 }, (_, n) =>
    sendRequest(`198.51.100.${n}`, 'recover', { email: `${n}@x.test` }),
  )
  expect(await Promise.all(otherRequests)).toContain(429)
  await open.close()
})

/** Opens a database with one player, whose sessions can be started and refreshed without requests. */
async function openSessions() {
  const database = await openDatabase()
  const sessions = await createSessions(database, createTokens('secret', Date.now), Date.now)
  const asOwner = <Answer>(work: (tx: Transaction) => Promise<Answer>) => database.runAs({ role: 'owner' }, work)
  const { rows } = await asOwner((tx) =>
    tx.query<{ id: string }>("insert into auth.users (email) values ('restless@example.com') returning id"),
  )
  const signIn = () => asOwner((tx) => sessions.start(tx, String(rows[0]?.id), 'password'))
  const setClock = (offsetMs: number) =>
    asOwner((tx) => tx.query("select set_config('app.clock_offset_ms', $1, false)", [String(offsetMs)]))
  return { database, sessions, signIn, setClock }
}

it('refreshes a session even after a lost response, and ends it if an old token is used later', async () => {
  const { database, sessions, signIn, setClock } = await openSessions()
  const refresh = async (token: string) => (await sessions.refresh(token)).refresh_token
  const first = (await signIn()).refresh_token
  await refresh(first)
  await setClock(60_000)
  const second = await refresh(first)
  // The 25 refreshes exceed the limit of stored tokens. The newest token stays valid.
  let latest = await refresh(second)
  for (let n = 0; n < 25; n += 1) await refresh(latest)
  latest = await refresh(latest)
  // Another tab may use the same token at the same time.
  expect([await refresh(latest), await refresh(latest)]).toEqual([expect.any(String), expect.any(String)])
  const newest = await refresh(await refresh(latest))
  await setClock(120_000)
  await expect(refresh(latest)).rejects.toThrow('Already Used')
  await expect(refresh(newest)).rejects.toThrow('Not Found')
  await database.close()
})

it('keeps the 100 most recently used sessions of a player', async () => {
  const { database, sessions, signIn } = await openSessions()
  const [used, forgotten] = [await signIn(), await signIn()]
  for (let n = 0; n < 98; n += 1) await signIn()
  const { refresh_token } = await sessions.refresh(used.refresh_token)
  await signIn()
  expect((await sessions.refresh(refresh_token)).user.email).toBe('restless@example.com')
  await expect(sessions.refresh(forgotten.refresh_token)).rejects.toThrow('Invalid Refresh Token')
  await database.close()
})

it('codes from text messages and links from e-mails expire', async () => {
  const database = await openDatabase()
  const codes = createCodes(database, createTokens('secret', Date.now))
  const asOwner = <Answer>(work: (tx: Transaction) => Promise<Answer>) => database.runAs({ role: 'owner' }, work)
  const { rows } = await asOwner((tx) =>
    tx.query<{ id: string }>("insert into auth.users (email) values ('slow@example.com') returning id"),
  )
  const createLink = (kind: 'confirmation' | 'recovery') =>
    asOwner((tx) => codes.createLinkCode(tx, kind, String(rows[0]?.id), 'plain:verifier'))
  const phone = '94771234567'
  /** Creates a code, and returns a function that redeems it. */
  const ways: [string, number, () => Promise<() => Promise<unknown>>][] = [
    ['a code from a text message', 5, () => codes.forPhone(phone).then((code) => () => codes.redeemPhone(phone, code))],
    [
      'a link for a new password',
      60,
      () => createLink('recovery').then((code) => () => asOwner((tx) => codes.redeemEmailCode(tx, 'recovery', code))),
    ],
    [
      'a link that confirms an address',
      24 * 60,
      () =>
        createLink('confirmation').then(
          (code) => () => asOwner((tx) => codes.redeemEmailCode(tx, 'confirmation', code)),
        ),
    ],
  ]
  for (const [name, minutes, create] of ways) {
    const outcomes: boolean[] = []
    for (const age of [minutes - 1, minutes + 1]) {
      const setClock = (offsetMs: number) =>
        asOwner((tx) => tx.query("select set_config('app.clock_offset_ms', $1, false)", [String(offsetMs)]))
      await setClock(0)
      const redeem = await create()
      await setClock(age * 60_000)
      outcomes.push(
        await redeem().then(
          () => true,
          () => false,
        ),
      )
    }
    expect([name, ...outcomes]).toEqual([name, true, false])
  }
  await database.close()
})
