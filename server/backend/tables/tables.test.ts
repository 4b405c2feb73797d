/*
 * Sends requests through the client library, or with plain `fetch` where the library would get in
 * the way, to one real backend, and checks rows, error codes and limits. All tests share this
 * backend and its five accounts, and what a test writes stays there for the next ones. The order
 * therefore matters: the first test needs the original names, and a later one renames Bob.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../startTestBackend'

type Player = Awaited<ReturnType<TestBackend['newPlayer']>>
let server: TestBackend
let ann: Player
let bob: Player
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startTestBackend()
  ann = await server.newPlayer('ann')
  bob = await server.newPlayer('bob')
  // Public names end before the underscore, so `dan_smith` and `dan` are both called Dan. The
  // tests below need two equal names.
  for (const name of ['carla', 'dan_smith', 'dan']) await server.newPlayer(name)
})
afterAll(() => server.close())

describe('tables', () => {
  it('filters, sorts and limits rows for the client library', async () => {
    const names = async (ask: (table: ReturnType<typeof profiles>) => PromiseLike<{ data: unknown }>) =>
      (await ask(profiles())).data
    const profiles = () => ann.client.from('profiles').select('display_name')
    const rowsWithNames = (...list: string[]) => list.map((display_name) => ({ display_name }))

    expect(await names((q) => q.eq('auth_user_id', bob.id))).toEqual(rowsWithNames('Bob'))
    expect(await names((q) => q.in('auth_user_id', [ann.id, bob.id]).order('display_name'))).toEqual(
      rowsWithNames('Ann', 'Bob'),
    )
    // An empty list becomes the array `{}`, which no value equals, so the result is empty and not
    // an error.
    expect(await names((q) => q.in('auth_user_id', []))).toEqual([])
    // Without both Dans, the descending order is Carla, Bob, Ann, and the limit keeps the first
    // two.
    expect(
      await names((q) => q.neq('display_name', 'Dan').order('display_name', { ascending: false }).limit(2)),
    ).toEqual(rowsWithNames('Dan', 'Carla').slice(1).concat(rowsWithNames('Bob')))
    expect(await names((q) => q.ilike('display_name', '%AN%').order('display_name'))).toEqual(
      rowsWithNames('Ann', 'Dan', 'Dan'),
    )
    // The backslash makes the underscore an ordinary character. Without it, the pattern would
    // match every name that has at least one character.
    expect(await names((q) => q.ilike('display_name', '\\_%'))).toEqual([])
    // Becomes `("auth_user_id" = $1 or ("display_name" = $2 and "avatar_url" is null))`, which
    // finds Ann by the first part and Bob by the second.
    expect(
      await names((q) => q.or(`auth_user_id.eq.${ann.id},and(display_name.eq."Bob",avatar_url.is.null)`).order('id')),
    ).toHaveLength(2)
    expect(await names((q) => q.is('avatar_url', null).eq('display_name', 'Ann').maybeSingle())).toEqual(
      rowsWithNames('Ann')[0],
    )
    expect(await names((q) => q.eq('display_name', 'Nobody').maybeSingle())).toBeNull()
    // More than one profile matches, and `single` accepts exactly one.
    expect((await profiles().neq('display_name', '').single()).error?.code).toBe('PGRST116')
  })

  it('writes and returns rows, and rolls back an update that does not match exactly one row', async () => {
    const request = { from_user_id: ann.id, to_user_id: bob.id, status: 'pending' }
    const insertResult = await ann.client.from('friend_requests').insert(request).select('id, status').single()
    expect(insertResult.data).toEqual({ id: expect.any(String), status: 'pending' })
    // The same request a second time breaks a unique constraint, which PostgreSQL reports as
    // 23505.
    expect((await ann.client.from('friend_requests').insert(request)).error?.code).toBe('23505')
    // The filter on the status lets only one call succeed: the first changes `pending` to
    // `accepted`, so the second finds no row and `single` turns that into an error.
    const accept = () =>
      bob.client
        .from('friend_requests')
        .update({ status: 'accepted' })
        .eq('id', insertResult.data?.id)
        .eq('status', 'pending')
        .select('status')
        .single()
    expect((await accept()).data).toEqual({ status: 'accepted' })
    expect((await accept()).error?.code).toBe('PGRST116')

    const visitor = server.newClient()
    const event = { session_id: 's', event_kind: 'cold_start', app_version: '1', platform: 'web', metadata: { a: [1] } }
    // Only the second record has `latency_ms`. Both are written with the same column list, so the
    // first gets null there.
    expect((await visitor.from('client_quality_events').insert([event, { ...event, latency_ms: 5 }])).error).toBeNull()
    const report = async (rows: object[]) => (await visitor.from('client_quality_events').insert(rows)).error?.code
    // 32 records are the most that pages send, so they have to be accepted.
    expect(await report(Array(32).fill(event))).toBeUndefined()
    // The limit is checked first: otherwise the invalid last row would cause another error.
    expect(await report([...Array(33).fill(event), { platform: 'web' }])).toBe('23514')
    expect(await report([{ ...event, error_message: 'x'.repeat(600_000) }])).toBe('Payload too large')
  })

  it('returns the error codes that pages expect', async () => {
    const code = async (query: PromiseLike<{ error: { code: string } | null }>) => (await query).error?.code
    expect(await code(ann.client.from('no_such_table').select())).toBe('PGRST205')
    expect(await code(ann.client.from('profiles').select('nothing'))).toBe('42703')
    expect(await code(ann.client.from('profiles').update({ nothing: 1 }).eq('auth_user_id', ann.id))).toBe('PGRST204')
    // The outer `or` is level 1 and each `and` adds one, so the fifth `and` reaches level 6 and is
    // refused. The other 995 are never parsed.
    const nestedFilter = `${'and('.repeat(1000)}id.is.null${')'.repeat(1000)}`
    expect(await code(ann.client.from('profiles').select('id').or(nestedFilter))).toBe('PGRST100')
    // The catalogue lists this table, otherwise the code would be PGRST205. The refusal comes from
    // the rights in the database.
    expect(await code(ann.client.from('wallets').select())).toBe('42501')
    expect(await code(ann.client.from('clubs').insert({ name: 'x' }))).toBe('42501')
    expect(await code(ann.client.rpc('no_such_procedure'))).toBe('PGRST202')
    // This procedure exists, as the last test shows, but players may not execute it. They get the
    // same code as for an unknown name.
    expect(await code(ann.client.rpc('server_room_open_v1', { p_room_id: 'ABCDEF' }))).toBe('PGRST202')
    const visitorResult = await server.newClient().rpc('init_signed_in_wallet_v1')
    expect(visitorResult).toMatchObject({ status: 401, error: { code: '42501' } })
    expect(await code(server.newClient('nonsense').rpc('init_signed_in_wallet_v1'))).toBe('PGRST301')
  })

  it('rejects a friend request to oneself with the database’s own message, like hosted backends', async () => {
    const request = { from_user_id: ann.id, to_user_id: ann.id, status: 'pending' }
    const { error } = await ann.client.from('friend_requests').insert(request)
    expect(error?.code).toBe('23514')
    expect(error?.message).toContain('relation "friend_requests" violates')
  })

  it('treats the names of built-in object properties as unknown', async () => {
    for (const name of ['constructor', 'toString', '__proto__']) {
      expect((await ann.client.functions.invoke(name, { body: {} })).error).not.toBeNull()
      // The name stands in the place of the operator, as in `id=constructor.x`. A plain lookup in
      // the object of comparisons would find an inherited member, so `Object.hasOwn` has to come
      // first.
      expect((await ann.client.from('profiles').select('id').filter('id', name, 'x')).error?.code).toBe('PGRST100')
      expect((await fetch(`${server.origin}/backend/${name}/v1/x`)).status).toBe(404)
    }
  })

  it('returns a repeated column once, and never more than a few megabytes', async () => {
    const read = async (query: string) => {
      const headers = { authorization: `Bearer ${ann.token}` }
      const response = await fetch(`${server.origin}/backend/rest/v1/${query}`, { headers })
      return { status: response.status, text: await response.text() }
    }
    // Asks for `id` 1601 times and sorts by it three times. One column comes back, and only the
    // first entry of the order counts.
    const twice = `auth_user_id=eq.${ann.id}&order=id,id.desc,id&select=id${',id'.repeat(1600)}`
    expect((await read(`profiles?${twice}`)).text).toMatch(/^\[\{"id":"[\da-f-]{36}"\}\]$/)
    const combineFilters = (count: number, filter: string) =>
      `profiles?select=id&or=(${Array(count).fill(filter).join()})`
    // One condition more than the 20 allowed. The next request has five searches, one more than
    // the four allowed.
    expect((await read(combineFilters(21, 'id.is.null'))).status).toBe(400)
    expect((await read(combineFilters(5, 'display_name.ilike.*a*'))).status).toBe(400)
    // `%25` is an encoded percent sign, so the search text has 300 characters. That is over the
    // limit of 200, and the answer is an empty list instead of an error.
    expect(await read(combineFilters(1, `display_name.ilike.${'%25'.repeat(300)}`))).toEqual({
      status: 200,
      text: '[]',
    })
    // With 101 records, the limit of the table service applies before any statement runs. The 34
    // records in an earlier test stayed below it and were refused by the database with 23514.
    const reports = Array(101).fill({ session_id: 's', event_kind: 'ws_drop', platform: 'web' })
    expect((await server.newClient().from('client_quality_events').insert(reports)).error?.code).toBe('PGRST102')

    // Players may not insert clubs, so the rows are written with the service key.
    const service = server.newClient(await server.serviceKey())
    // Each motto has 3 × 2000 = 6000 characters, so 500 clubs hold about 3,000,000 bytes and
    // exceed the limit of 2,097,152 for a response.
    const clubs = Array.from({ length: 500 }, (_, n) => ({
      slug: `club-${n}`,
      name: `Club ${n}`,
      emblem_seed: 'x',
      language_code: 'en',
      join_policy: 'open',
      owner_auth_user_id: ann.id,
      motto: 'na '.repeat(2000),
    }))
    // Writes 50 clubs at a time, about 300,000 characters, because one request may hold at most
    // 100 records and a body of 600,000 characters was too large above.
    for (let offset = 0; offset < 500; offset += 50)
      expect((await service.from('clubs').insert(clubs.slice(offset, offset + 50))).error).toBeNull()
    expect((await read('clubs?select=name,motto')).status).toBe(413)
    // 100 clubs hold about 600,000 bytes and fit. Names alone fit even for all 500, so the size
    // counts and not the number of rows.
    expect((await read('clubs?select=name,motto&limit=100')).status).toBe(200)
    expect(JSON.parse((await read('clubs?select=name')).text)).toHaveLength(500)
  })

  it('rejects deeply nested arrays without logging them', async () => {
    const log = vi.spyOn(console, 'error')
    const nestedJson = `${'['.repeat(200_000)}${']'.repeat(200_000)}`
    // Sends the nesting once as real JSON and once packed into a string, which the server first
    // sees as plain text. Both have to end with the same code.
    for (const metadata of [nestedJson, JSON.stringify(nestedJson)]) {
      const body = `{"p_placement_id":"x","p_event_kind":"tap","p_platform":"web","p_metadata":${metadata}}`
      const response = await fetch(`${server.origin}/backend/rest/v1/rpc/record_ad_funnel_event_v1`, {
        method: 'POST',
        body,
      })
      expect([response.status, (await response.json()).code]).toEqual([400, '54000'])
    }
    expect(log).not.toHaveBeenCalled()
  })

  it('never inserts text from a request into an SQL statement', async () => {
    const nasty = [`'; drop table profiles; --`, `"; select 1; --`, `a\\',(")`, `$1`, `{"a"}`, `%'||(select 1)||'`]
    // Each text is tried as a value, which must come back unchanged, and then as the name of a
    // column, table, procedure or argument, which must be refused as unknown. Bob keeps the last
    // text as his name.
    for (const text of nasty) {
      const updateResult = await bob.client
        .from('profiles')
        .update({ display_name: text })
        .eq('auth_user_id', bob.id)
        .select('display_name')
        .single()
      expect(updateResult.data).toEqual({ display_name: text })
      const searchResult = await ann.client.from('profiles').select('auth_user_id').eq('display_name', text)
      expect(searchResult.data).toEqual([{ auth_user_id: bob.id }])
      const row: object = { [text]: 1 }
      const requests = [
        ann.client.from('profiles').select(text),
        ann.client.from('profiles').select('id').order(text),
        ann.client.from('profiles').select('id').eq(text, 1),
        ann.client.from(text).select(),
        ann.client.from('profiles').insert(row),
        ann.client.rpc(text),
        ann.client.rpc('get_public_profile_v1', { [text]: 1 }),
      ]
      for (const { error } of await Promise.all(requests)) expect(error?.code).toMatch(/^(42703|PGRST\d+|not_found)$/)
    }
  })
})

describe('procedures', () => {
  it('returns rows, objects and single values, with numbers as numbers', async () => {
    const wallet = await ann.client.rpc('init_signed_in_wallet_v1')
    const coins_balance = expect.any(Number)
    // The procedure returns rows, so the plain call gives a list with one wallet. With `single`,
    // the same call gives the object itself.
    expect(wallet.data).toEqual([expect.objectContaining({ user_id: ann.id, coins_balance })])
    expect((await ann.client.rpc('init_signed_in_wallet_v1').single()).data).toMatchObject({ coins_balance })
    expect((await ann.client.rpc('is_internal_tester_v1')).data).toBe(false)
    // The clubs of the earlier test name Ann as their owner, but this does not make her a member
    // here.
    expect((await ann.client.rpc('get_my_club_v1')).data).toEqual({ ok: true, club: null })
    // A result of null becomes the body `null`, which the client reads as no data and not as an
    // error.
    expect((await ann.client.rpc('get_public_profile_v1', { p_target_user_id: 'nobody' })).data).toBeNull()
  })

  it('serves the game server with the rights of a service', async () => {
    const { userIdOf, call } = server.backend.forGameServer
    expect(await userIdOf(ann.token)).toBe(ann.id)
    // One more character spoils the token. The answer is then undefined, so callers have to check
    // for it instead of catching an error.
    expect(await userIdOf(`${ann.token}x`)).toBeUndefined()
    // Opens the same room twice. The second refusal is an ordinary answer with a reason, not an
    // exception.
    const open = () => call('server_room_open_v1', { p_room_id: 'QWERTY', p_host_user_id: ann.id })
    expect(await open()).toMatchObject({ ok: true })
    expect(await open()).toMatchObject({ ok: false, reason: 'taken' })
  })
})
