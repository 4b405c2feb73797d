/*
 * Plays out a few days of activity in a test database and checks that the operator statistics
 * report exactly that activity. The setup moves a simulated clock while players sign up, finish
 * matches, buy items and watch an ad; the tests then call the real fetch functions through a
 * client bound to one player. Database and clock are shared by the tests, which therefore depend
 * on their order: a test that moves the clock must set it back, and saved configurations remain
 * for the tests that follow.
 */
import { beforeAll, expect, test } from 'vitest'
import type { TestDatabase } from '../../server/backend/tests/testDatabase'
import { openTestDatabaseWithPrices } from '../../server/backend/tests/testDatabaseWithPrices'
import type { ProcedureClient } from '../shell/backend/procedure'
import { fetchAdFunnel } from './ads/adFunnel'
import { adsTiles } from './ads/adsTiles'
import { saveServeConfig } from './ads/saveServeConfig'
import { applyEdits } from './ads/serveEdits'
import { fetchClosedTestingCohort } from './closedTesting/closedTestingSnapshot'
import { fetchFounderKpiSummary, type KpiWindowDays } from './kpis/founderKpiSnapshot'
import { knownKpis } from './kpis/knownKpis'
import { KPI_FORMATS } from './kpis/kpiFormats'
import * as tilesByTab from './kpis/kpiTiles'
import { fetchPushDeliveryFunnel, pushDeliveryTiles } from './push/pushDelivery'

type Player = Awaited<ReturnType<TestDatabase['newPlayer']>>

const world = await openTestDatabaseWithPrices()
const service = { kind: 'service' } as const

/** A backend client with this player's access rights. */
function clientOf(player: Player): ProcedureClient {
  return {
    async rpc(name, args = {}) {
      // Builds named SQL arguments such as "p_window_days => $1", so the order of the keys does
      // not matter. The values travel separately as parameters.
      const namedArguments = Object.keys(args).map((key, index) => `${key} => $${index + 1}`)
      try {
        const rows = await world.sql(
          player,
          `select to_jsonb(t) as row from ${name}(${namedArguments}) t`,
          Object.values(args),
        )
        // These two procedures return a list of rows, while the others used here return a single
        // object, taken from the first row. Another procedure that returns a list must be added
        // here, or its caller receives just one row.
        const isOneObject = !['notification_delivery_funnel_v1', 'get_ad_funnel_summary_authd_v1'].includes(name)
        return { data: isOneObject ? rows[0]?.row : rows.map(({ row }) => row), error: null }
      } catch (error) {
        // Database errors are returned, not thrown, so the fetch functions under test can turn
        // them into failed results such as "forbidden".
        return { data: null, error }
      }
    },
  }
}

/**
 * Returns the tiles as "number; subtitle" texts by shortened test id, so that one comparison
 * covers loading, calculation and formatting.
 */
async function tilesSeenBy(player: Player, days: KpiWindowDays): Promise<Record<string, string>> {
  const result = await fetchFounderKpiSummary(days, clientOf(player))
  // Throwing here shows the backend's message instead of a confusing difference between tile
  // lists.
  if (!result.ok) throw new Error(result.error.message)
  const knownValues = knownKpis(result.value)
  // Each export of the tiles module is a list for one tab; flattening them includes a new tab
  // without a change here.
  const tiles = Object.values(tilesByTab).flat()
  return Object.fromEntries(
    tiles.flatMap((tile) => {
      // Tiles with a reason have no number to calculate and are left out of the comparison.
      if ('reason' in tile) return []
      const sub = tile.sub(knownValues).map(({ text }) => text)
      return [
        [
          tile.testId.replace('founder-kpi-', ''),
          `${KPI_FORMATS[tile.format](tile.value(knownValues))}; ${sub.join('')}`,
        ],
      ]
    }),
  )
}

let ann: Player
let bob: Player

/** Two days of activity, from which all expected numbers below can be counted. */
beforeAll(async () => {
  await world.setNow('2026-03-02T09:00:00Z')
  ann = await world.newPlayer('ann')
  bob = await world.newPlayer('bob')
  await world.newPlayer('cat')
  // Ann joins two tester groups, with a capital letter and a trailing space in her address. She
  // must still be recognized as a tester, and later be counted as one cohort member.
  for (const group of ['internal', 'closed'])
    await world.call(service, 'server_add_tester_v1', 'Ann@example.com ', group)
  await world.call(ann, 'ensure_internal_tester_wallet_v1')

  const finish = (player: Player, match: string, mode: string) =>
    world.call(player, 'grant_match_reward_v1', match, mode, 'win', 'completed', 4)
  await finish(bob, 'qp-1-aaaaaaaa', 'quickplay')
  await finish(bob, 'qp-2-aaaaaaaa', 'quickplay')
  // Repeats the previous match id. The expected total of 3 matches, two quick ones and ROOM01,
  // holds only if this repetition adds nothing.
  await finish(bob, 'qp-2-aaaaaaaa', 'quickplay')
  // The private match goes through opening, start and end on the server before both players claim
  // their reward for it under the same id, ROOM01.
  await world.call(service, 'server_room_open_v1', 'ROOM01', bob.id)
  const seats = [ann, bob].map(({ id }, index) => ({ seat_id: `P${index + 1}`, user_id: id, is_bot: false }))
  await world.call(service, 'server_match_start_v1', 'ROOM01', JSON.stringify(seats))
  const result = { abandoned: false, hands_played: 5, winner_team: 'A' }
  await world.call(service, 'server_match_end_v1', 'ROOM01', JSON.stringify(result))
  for (const player of [ann, bob]) await finish(player, 'ROOM01', 'private')
  // The last argument contains the player's id, so the two purchases of the same card back carry
  // different keys.
  const buyBack = (player: Player) =>
    world.call(player, 'unlock_card_back_v1', 'back_crimson_lacquer', 1500, `cardback:back:1:${player.id}`)
  await buyBack(ann)

  // Starts the second day. What follows falls into the one-day window tested below, the matches
  // above do not.
  await world.setNow('2026-03-03T12:00:00Z')
  const dan = await world.newPlayer('dan')
  await world.call(dan, 'init_signed_in_wallet_v1')
  // The id contains the start of Bob's user id and the time in base 36, the same moment to which
  // the clock was just set.
  const watchedAdId = `cl:${bob.id.slice(0, 8)}:unit:${Date.parse('2026-03-03T12:00:00Z').toString(36)}`
  await world.call(service, 'server_verify_rewarded_ad_v1', bob.id, watchedAdId, 'unit', 'post_match_coin_boost')
  await buyBack(bob)
  // Four events from two devices. The error and the lost connection both come from the phone, so
  // one device of two is affected and both rates are 50%. Both cold starts take 900 ms, which
  // makes that the expected figure.
  await world.asOwner(`
    insert into client_quality_events (session_id, user_id, event_kind, error_signature, latency_ms, platform) values
      ('one', 'laptop', 'cold_start', null, 900, 'web'), ('two', 'phone', 'cold_start', null, 900, 'web'),
      ('three', 'phone', 'uncaught_error', 'abcd1234', null, 'web'), ('four', 'phone', 'ws_drop', null, null, 'web')`)
  // Inserts three messages for each of two players, six in all. The push test expects 3, so just
  // one of these players may be counted.
  await world.asOwner(`
    insert into notification_outbox (user_id, title, body, status)
    select id, 'a', 'b', unnest(array['sent', 'failed', 'queued']) from auth.users where email in ('ann@example.com', 'bob@example.com')`)
  await world.call(ann, 'record_ad_funnel_event_v1', 'store', 'impression', 'web', null, null, '{}')
  // The tests look back from this moment.
  await world.setNow('2026-03-04T10:00:00Z')
})

test('every tile shows the activity of the last week', async () => {
  // The sum of all coins earned and spent, except by testers, who are not part of the game's economy.
  const [coins] = await world.asOwner(
    `select sum(greatest(delta, 0))::int as came, -sum(least(delta, 0))::int as went
    from wallet_ledger where currency = 'coins' and user_id <> $1`,
    [ann.id],
  )
  // Ann and Bob both paid 1500 for a card back, so this number shows that the tester's purchase is
  // left out.
  expect(coins?.went).toBe(1500)
  // Coins earned are read from the ledger, so a changed reward does not break the expected balance
  // below.
  const came = Number(coins?.came)
  // The averages follow from two active users: 3 matches give 1.50 and 1 ad gives 0.50. Of four
  // sign-ups the tester is not counted, and one of the remaining three has played, hence 33.3%.
  expect(await tilesSeenBy(ann, 7)).toEqual({
    dau: '2; in this window',
    matches: '3; 1.50 per active user',
    activation: '33.3%; 1 of 3 new',
    d1: '—; cohort n=2 — needs more data',
    ads: '1; 0.50 per active user',
    'eng-matches-per-dau': '1.50; 3 total',
    'eng-private-tables': '1; created in window',
    'eng-rewarded-coins': '100; credited from rewarded ads',
    'ret-d1': '—; cohort n=2 — low confidence',
    revenue: '$0.00; no real-user purchases in window',
    paying: '0; no paid IAPs yet',
    arpdau: '$0.00; gross ÷ 2 active users',
    'mon-attempt-rate': '0.0%; 0 attempts',
    'mon-coin-balance': `${(came - 1500).toLocaleString('en-US')}; ${came.toLocaleString('en-US')} in · 1,500 out`,
    'mon-receipts': '0; verified successful IAPs',
    'quality-crash-free': '50.0%; 2 devices · 4 events',
    'quality-cold-start': '900; milliseconds · tap-icon → first paint',
    'quality-network-error': '50.0%; lost connections + fetch errors ÷ devices',
    'quality-events': '4; events ingested in window',
    'acq-signups': '3; in this window',
    'acq-activation': '33.3%; 1 of 3 new',
  })
})

test('a shorter time window counts only its own activity, and percentages without a basis are unknown', async () => {
  // One day back from 10:00 on March 4 includes Dan's sign-up and Bob's ad on March 3 but none of
  // the matches of March 2. Dan is the one new player and has not played.
  expect(await tilesSeenBy(ann, 1)).toMatchObject({
    dau: '2; in this window',
    matches: '0; 0.00 per active user',
    activation: '0.0%; 0 of 1 new',
    'eng-private-tables': '0; no private rooms created',
    ads: '1; 0.50 per active user',
  })
  // More than two weeks later the window is empty. Counts become 0, while ratios have nothing to
  // divide by and show a dash.
  await world.setNow('2026-03-20T10:00:00Z')
  expect(await tilesSeenBy(ann, 1)).toMatchObject({
    dau: '0; in this window',
    matches: '0; — per active user',
    activation: '—; no new signups in window',
    arpdau: '—; no active users',
    'quality-crash-free': '—; no telemetry in window',
    'quality-cold-start': '—; no cold-starts yet',
    'quality-network-error': '—; no telemetry in window',
  })
  // Later tests read the same database and need the clock back at the moment set up above.
  await world.setNow('2026-03-04T10:00:00Z')
})

test('push notifications, closed testers and ads are counted correctly', async () => {
  const push = await fetchPushDeliveryFunnel(clientOf(ann))
  // A failed request yields false here, which cannot equal the list of texts, so the test fails
  // instead of skipping the check.
  const texts = push.ok && pushDeliveryTiles(push.value).map(({ value, sub }) => `${value}; ${sub}`)
  expect(texts).toEqual([
    '3; Rows created in notification_outbox',
    '1; 1 failed · 1 still queued',
    '0.0%; 0 opens of 1 sent',
    '50%; 1 failed of 2 deliveries',
  ])
  // Ann last played on March 2, more than 24 hours ago, so she is not active today. The ad
  // impression recorded for her on March 3 does not count as activity in the app.
  expect(await fetchClosedTestingCohort(clientOf(ann))).toMatchObject({
    ok: true,
    value: {
      cohort_size: 1,
      active_today_count: 0,
      verdict: 'below_quota',
      roster: [{ email: 'ann@example.com', matches_completed: 1 }],
    },
  })
  const funnel = await fetchAdFunnel(clientOf(ann))
  expect(funnel.ok && adsTiles(undefined, funnel.value).map(({ value }) => value)).toEqual(['—', '—', '—', '1'])
})

test('only testers can read statistics, e-mail addresses and notes', async () => {
  // Binding the number of days lets all four functions be called with just a client.
  const request = [
    fetchFounderKpiSummary.bind(null, 7),
    fetchClosedTestingCohort,
    fetchPushDeliveryFunnel,
    fetchAdFunnel,
  ]
  // Bob is signed in but not a tester. 42501 is the PostgreSQL code for insufficient privilege.
  for (const ask of request)
    expect(await ask(clientOf(bob))).toMatchObject({ ok: false, reason: 'forbidden', error: { code: '42501' } })
  // Stores a note first, so that the null Bob reads afterwards means hidden, not empty. He may
  // read the configuration itself.
  await saveServeConfig({ note: 'for us only' }, clientOf(ann))
  const { data } = await clientOf(bob).rpc('get_ad_serve_config_v1')
  expect(data).toMatchObject({ operator_notes: null })
  expect(await saveServeConfig({ isGlobalKill: true }, clientOf(bob))).toMatchObject({ ok: false })
})

test('saving a note does not undo the emergency stop of another operator at the same moment', async () => {
  // Simulates the second operator: just before the note is written, the stop is saved through a
  // separate client. That client does not pass through this interception, so the inner save cannot
  // trigger itself again.
  const client: ProcedureClient = {
    async rpc(name, args) {
      if (name === 'set_ad_serve_config_authd_v1')
        await saveServeConfig({ killed: { lobby_daily_chest: true }, isGlobalKill: true }, clientOf(ann))
      return clientOf(ann).rpc(name, args)
    },
  }
  const saved = await saveServeConfig({ note: 'Soak test' }, client)
  // The result must contain the stop although this save mentioned nothing but the note. The other
  // placement stays false because neither operator touched it.
  expect(saved.ok && applyEdits(saved.value, {})).toMatchObject({
    isGlobalKill: true,
    killed: { lobby_daily_chest: true, post_match_coin_boost: false },
    note: 'Soak test',
  })
  // Three entries are expected because the previous test's note was also saved by Ann; Bob's
  // rejected attempt leaves none. Another successful save in an earlier test would change this
  // number.
  const audit = await world.asOwner('select operator_id from ad_serve_config_audit')
  expect(audit.map(({ operator_id }) => operator_id)).toEqual([ann.id, ann.id, ann.id])
})
