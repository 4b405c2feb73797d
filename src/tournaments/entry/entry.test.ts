/*
 * Tests entering a phase at two levels. The first tests run against a real test backend and check
 * the calendar, the charging of the fee and the entries read back afterwards. The table at the end
 * uses a fake client instead, to produce responses that the backend would not readily give. The
 * backend tests share one server and a fixed date, on which the phase 'open' accepts entries and
 * 'cup' does not.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestBackend, type TestBackend } from '../../../server/backend/startTestBackend'
import { ACCOUNT_STARTER, CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { EVENT_CALENDAR } from '../calendar/eventCalendar'
import { enterTournamentPhase } from './enterTournamentPhase'
import { fetchOwnCups } from './ownCups'

let server: TestBackend
beforeAll(async () => {
  // During the open round of the cup.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-21T12:00Z') })
  server = await startTestBackend()
})
// The server is still undefined if starting it failed, and closing must not hide that error behind
// another one.
afterAll(() => server?.close())

test('the backend opens and closes each phase at the calendar’s times', async () => {
  const service = server.newClient(await server.serviceKey())
  const { data } = await service.from('tournament_events').select('event_slug, phase_key, starts_at, ends_at')
  // Times are compared as milliseconds, because the same moment can be written differently by the
  // database and the calendar.
  const windows = (data ?? []).map((row) => [
    ...[row.event_slug, row.phase_key, Date.parse(row.starts_at), Date.parse(row.ends_at)],
  ])
  const promised = EVENT_CALENDAR.flatMap(({ slug, phases }) =>
    phases.map(({ key, startsAtIso, endsAtIso }) => [slug, key, Date.parse(startsAtIso), Date.parse(endsAtIso)]),
  )
  // Both sides are sorted, since the query asks for no order and only the content matters.
  expect(windows.toSorted()).toEqual(promised.toSorted())
})

test('a player pays only once, and then sees the entry', async () => {
  const [ann, bob] = [await server.newPlayer('ann'), await server.newPlayer('bob')]
  // Creates the wallet with the starting coins, from which the expected balance is calculated.
  await ann.client.rpc('init_signed_in_wallet_v1')
  const coinsBalance = ACCOUNT_STARTER.coins - CUP_ENTRY_COINS

  const enter = (client: typeof ann.client, phaseKey = 'open', entryCoins = CUP_ENTRY_COINS) =>
    enterTournamentPhase({ client, eventSlug: 'fathers-day', phaseKey, entryCoins })
  expect(await enter(ann.client)).toMatchObject({
    status: 'success',
    entryCoinsPaid: CUP_ENTRY_COINS,
    coinsBalance,
    errorMessage: null,
  })
  // The repeated entry reports 0 coins paid and the same balance, which shows that the fee was not
  // charged twice.
  expect(await enter(ann.client)).toMatchObject({ status: 'already_entered', entryCoinsPaid: 0, coinsBalance })
  expect(await enter(ann.client, 'cup', 0)).toMatchObject({
    status: 'invalid',
    errorMessage: "This phase isn't accepting entries.",
  })
  // A client without a signed-in player is told to sign in, instead of getting a general error.
  expect(await enter(server.newClient())).toMatchObject({
    reasonCode: 'NOT_AUTHENTICATED',
    errorMessage: 'Sign-in expired — please sign in again',
  })

  // Before the draw result matters there is no match, rank or partner. Whether the pairs are drawn
  // is left open, so any boolean is accepted.
  const enteredEntry = {
    isRefunded: false,
    isSeeded: expect.any(Boolean),
    match: null,
    finalRank: null,
    partner: null,
    prizeCoins: 0,
  }
  expect(await fetchOwnCups(ann.client)).toEqual({ ok: true, value: new Map([['fathers-day', enteredEntry]]) })
  // Bob has entered nothing, so Ann's entry must not appear in his result.
  expect(await fetchOwnCups(bob.client)).toEqual({ ok: true, value: new Map() })
})

/**
 * The second row has a different reason code, so the test fails if anything but the first row is
 * used.
 */
const row = (reason_code: unknown) => ({ data: [{ reason_code }, { reason_code: 'INVALID_INPUT' }], error: null })
const refusal = (message: string, code = 'XX000') => ({ data: null, error: { code, message } })
// The long message shows the limit for server texts: of 150 characters, 100 remain, followed by an
// ellipsis.
test.each([
  ['only the first row counts', row('ENTERED'), 'success', null],
  ['an unknown reason code', row('SOLD_OUT'), 'error', "Couldn't enter — please try again."],
  ['no row', { data: [], error: null }, 'error', 'Empty server response'],
  ['a long error message', refusal('x'.repeat(150)), 'error', `${'x'.repeat(100)}…`],
  ['no connection', refusal('TypeError: Failed to fetch', ''), 'error', "Couldn't enter — please try again"],
])('%s', async (_, result, status, errorMessage) => {
  const client = { rpc: vi.fn(async () => result) }
  const request = { client, eventSlug: 'fathers-day', phaseKey: 'cup', entryCoins: 0 }
  // The fake rows contain no coins_balance, so the 0 comes from the schema's fallback, and for
  // failed calls from the failure result.
  expect(await enterTournamentPhase(request)).toMatchObject({ status, errorMessage, coinsBalance: 0 })
  expect(await enterTournamentPhase({ ...request, entryCoins: -1 })).toMatchObject({ reasonCode: 'INVALID_INPUT' })
  // Two entries were attempted but only one call was made, because the negative fee is refused
  // before the request.
  expect(client.rpc).toHaveBeenCalledTimes(1)
})
