/*
 * Runs the procedures listed in `procedureCases` against one started backend and checks who may
 * call them and what shape their responses have. `beforeAll` creates two players, a service client
 * and the rows that some cases need, and collects ids for the placeholders in arguments. `check`
 * calls a procedure and compares the response with its description, while the tests add the
 * refusal expected for each group of callers. The cases share this backend, so what one call
 * stores is still there for the next.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../startTestBackend'
import { forAnonymousToo, forEveryone, forPlayers, forServers, forTesters, type ProcedureCase } from './procedureCases'

type Player = Awaited<ReturnType<TestBackend['newPlayer']>>
type Client = Player['client']

let server: TestBackend
let ann: Player
let bob: Player
let service: Client
/**
 * Values for placeholders in the arguments of cases: `$ann` in a case becomes `ids.ann`. A
 * placeholder without an entry here does not stop the call.
 */
const ids: Record<string, string> = {}

beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startTestBackend()
  ann = await server.newPlayer('ann')
  bob = await server.newPlayer('bob')
  service = server.newClient(await server.serviceKey())
  const invite = (await bob.client.rpc('get_referral_stats_v1')).data[0].referral_code
  Object.assign(ids, { ann: ann.id, bob: bob.id, invite })
  const entry = { event_slug: 'fathers-day', phase_key: 'open', user_id: ann.id, coins_paid: 2500 }
  await service.from('tournament_entries').insert(entry)
  const leaderboardRow = { event_slug: 'fathers-day', phase_key: 'final', user_id: ann.id }
  await service.from('tournament_event_leaderboards').insert(leaderboardRow)
})
afterAll(() => server.close())

const isText = (form: RegExp) => (value: unknown) => typeof value === 'string' && form.test(value)
const kinds: Record<string, (value: unknown) => boolean> = {
  uuid: isText(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/),
  text: isText(/./),
  time: isText(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?\+00:00$/),
  day: isText(/^\d{4}-\d\d-\d\d$/),
  number: (value) => typeof value === 'number',
  boolean: (value) => typeof value === 'boolean',
  list: Array.isArray,
  object: (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
}
/**
 * A trailing "?" permits null but not a missing field, because undefined is not null. An unknown
 * kind matches nothing.
 */
const isKind = (value: unknown, kind: string) =>
  (kind.endsWith('?') && value === null) || (kinds[kind.replace('?', '')]?.(value) ?? false)

/** Returns the fields that differ from a description such as "coins number, at time?". */
function differences(record: Record<string, unknown>, fields: string): string[] {
  const expected = new Map(fields.split(', ').map((field) => field.split(' ') as [string, string]))
  // Names from both sides are compared, so surplus fields count too. For "coins number, at time?",
  // the record { coins: 5, at: null, x: 1 } gives only "x is 1, not absent", as no kind is called
  // "absent".
  return [...new Set([...expected.keys(), ...Object.keys(record)])].flatMap((name) => {
    const kind = expected.get(name) ?? 'absent'
    return isKind(record[name], kind) ? [] : [`${name} is ${JSON.stringify(record[name])}, not ${kind}`]
  })
}

/**
 * Placeholders are replaced in the JSON text, which also reaches those nested in lists or objects.
 */
const callProcedure = (client: Client, [name, , , args]: ProcedureCase) =>
  client.rpc(name, JSON.parse(JSON.stringify(args ?? {}).replace(/\$(\w+)/g, (_, who: string) => ids[who] ?? '')))

async function check(client: Client, testCase: ProcedureCase) {
  const { data, error } = await callProcedure(client, testCase)
  const [, response, fields] = testCase
  expect(error).toBeNull()
  if (response === 'nothing') return
  if (response === 'value') return expect(data).toSatisfy((value) => isKind(value, fields))
  if (response === 'object') return expect(differences(data, fields)).toEqual([])
  // A "row" response must contain exactly one row. Other lists must not be empty, or the loop
  // below would pass without checking a field.
  expect(data).toSatisfy((rows) => (response === 'row' ? rows.length === 1 : rows.length > 0))
  for (const row of data) expect(differences(row, fields)).toEqual([])
}

describe('procedures', () => {
  it.each(forServers)('%s serves servers and is hidden from players', async (...testCase) => {
    const notFoundError = { code: 'PGRST202', message: `Could not find the function ${testCase[0]}` }
    expect((await callProcedure(ann.client, testCase)).error).toMatchObject(notFoundError)
    await check(service, testCase)
  })

  it.each(forPlayers)('%s serves players and rejects signed-out visitors', async (...testCase) => {
    // The match is read again before each case, because earlier cases may have changed which one
    // is stored.
    const { data } = await ann.client.from('kestani29_matches').select('id').maybeSingle()
    ids.match29 = data?.id ?? ''
    const refusal = { code: '42501', message: 'not authenticated' }
    expect((await callProcedure(server.newClient(), testCase)).error).toMatchObject(refusal)
    await check(ann.client, testCase)
  })

  it.each(forEveryone)('%s serves players and signed-out visitors', async (...testCase) => {
    await check(server.newClient(), testCase)
    await check(ann.client, testCase)
  })

  it.each(forAnonymousToo)(
    '%s returns "unauthenticated" to signed-out visitors, without throwing',
    async (...testCase) => {
      const { data, error } = await callProcedure(server.newClient(), testCase)
      expect([error, data]).toMatchObject([null, { ok: false, error: 'unauthenticated' }])
      await check(ann.client, testCase)
    },
  )

  it.each(forTesters)('%s serves testers only', async (...testCase) => {
    // These inserts are repeated for each case and their results are not examined. Bob stays
    // outside both groups, so he shows that signing in is not enough.
    for (const group of ['internal_testers', 'closed_testers']) await service.from(group).insert({ user_id: ann.id })
    expect((await callProcedure(bob.client, testCase)).error).toMatchObject({ code: '42501', message: 'not allowed' })
    expect((await callProcedure(server.newClient(), testCase)).error?.code).toBe('42501')
    await check(ann.client, testCase)
  })
})
