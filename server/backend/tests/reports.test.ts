/*
 * Checks how many rows players and signed-out visitors can write, and how the operators' figures
 * are calculated from reported events. The tests share one database that is never emptied, and
 * they run in order. Each sets the clock to the same or a later time, so that the figures, which
 * look back one hour, skip the events of earlier tests. Changed settings, such as the time zone
 * and the hourly limit, also stay for the tests that follow.
 */
import { beforeAll, expect, it } from 'vitest'
import { type Caller, openTestDatabase, type TestDatabase } from './testDatabase'

const visitor: Caller = { kind: 'visitor' }
let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabase()
})

it('limits the number of rows that an account can write', async () => {
  await world.setNow('2026-03-02T10:05:00Z')
  const bob = await world.newPlayer('bob')
  await world.sql(bob, "insert into rooms (id, room_code, host_profile_id) select 'ROOM01', 'ROOM01', id from profiles")
  // The series multiplies the profile row, so $1 is the number of rows to insert as long as the
  // query sees one profile.
  const insertSpectators = `insert into room_players (room_id, seat_id, team_id, profile_id, display_name, left_at)
    select 'ROOM01', 'P1', 'A', id, 'Bob', now() from profiles cross join generate_series(1, $1::int)`
  await world.sql(bob, insertSpectators, [50])
  // 23514 is PostgreSQL's code for a violated check constraint. Row 51 fails, after 50 were
  // accepted.
  await expect(world.sql(bob, insertSpectators, [1])).rejects.toMatchObject({ code: '23514' })
  const matches = "select kestani29_open_match_v1('quick_match', 5, null, null) from generate_series(1, $1::int)"
  await world.sql(bob, matches, [400])
  // Unlike the spectators, surplus matches raise no error: 400 calls succeed, but 50 rows remain.
  expect(await world.asOwner('select count(*)::int as kept from kestani29_matches')).toEqual([{ kept: 50 }])
  for (let n = 0; n < 22; n += 1)
    await world.call(bob, 'register_notification_token_v1', 'fcm-web', `token ${n}`, 'web')
  const tokens = await world.asOwner('select token from notification_tokens order by id')
  // Of the 22 tokens, numbered from 0, the two oldest are gone, so the list starts with token 2.
  expect([tokens.length, tokens[0]?.token]).toEqual([20, 'token 2'])
})

it('accepts a limited number of reports from signed-out visitors', async () => {
  await world.setNow('2026-03-02T10:05:00Z')
  const ann = await world.newPlayer('ann')
  const report = (session: string, metadata: string) =>
    world.sql(
      visitor,
      `insert into client_quality_events (session_id, event_kind, platform, metadata)
      select $1 || n, 'ws_drop', 'web', $2::jsonb from generate_series(1, 32) n`,
      [session, metadata],
    )
  const readFunnel = (player: Caller, placement = 'store') =>
    world.call(player, 'record_ad_funnel_event_v1', placement, 'impression', 'web', null, null, '{}')
  const readCounts = async () => {
    const [row] = await world.asOwner(`
      select (select count(*)::int from client_quality_events) as reports,
        (select max(length(metadata::text)) from client_quality_events) as largest,
        (select count(*)::int from ad_funnel_events) as views`)
    return row
  }
  await report('a', '{"note":"kept"}')
  await report('b', JSON.stringify({ note: 'x'.repeat(3000) }))
  await readFunnel(visitor)
  await readFunnel(visitor, 'Call this number')
  // Both batches of 32 are stored, but the long note is not: the largest metadata is {"note":
  // "kept"}, which has 16 characters because jsonb adds a space after the colon. The view with the
  // made-up placement is not stored either.
  expect(await readCounts()).toEqual({ reports: 64, largest: 16, views: 1 })
  // Each report has its own session id.
  for (let n = 0; n < 70; n += 1) await report(`${n}-`, '{}')
  // With the first 64, 2304 reports were sent. The bound leaves room for one batch of 32 beyond
  // 2000.
  expect((await readCounts())?.reports).toBeLessThan(2040)
  // The hourly limit does not depend on the time zone, which requests can choose on hosted backends. In this time zone,
  // hours begin at half past.
  await world.asOwner("select set_config('timezone', 'Asia/Kolkata', false)")
  await report('india', '{}')
  expect((await readCounts())?.reports).toBeLessThan(2040)
  await world.asOwner('update private.report_counts set reports = 2000')
  await readFunnel(ann)
  await world.asOwner(
    "insert into ad_funnel_events (placement_id, event_kind, platform) values ('store', 'reward_granted', 'web')",
  )
  // Only one of the two new rows counts. Once the setting raises the limit to 5000, the same call
  // by Ann is stored.
  expect(await readCounts()).toMatchObject({ views: 2 })
  await world.asOwner("insert into private.settings values ('reports_an_hour', '5000')")
  await readFunnel(ann)
  expect(await readCounts()).toMatchObject({ views: 3 })

  await world.setNow('2026-06-02T10:05:00Z')
  await report('later', '{}')
  await readFunnel(visitor)
  // Only the new rows are left: writing three months later has removed the old ones.
  expect(await readCounts()).toMatchObject({ reports: 32, views: 1 })
})

it('ignores made-up crash signatures in the statistics for operators', async () => {
  const report = (signature: string, times: number) =>
    world.sql(
      visitor,
      `insert into client_quality_events (session_id, event_kind, platform, error_signature)
      select 'crash', 'uncaught_error', 'web', $1 from generate_series(1, $2::int)`,
      [signature, times],
    )
  await world.setNow('2026-06-03T10:05:00Z')
  await report('Call this number', 9)
  await report('0badcafe', 2)
  const [figures] = await world.asOwner(
    `select private.quality_figures(app_now() - interval '1 hour') ->> 'top_crash_signature' as crash`,
  )
  // The signature with 2 reports wins over the text with 9, so frequency alone does not decide.
  expect(figures).toEqual({ crash: '0badcafe' })
})

it('calculates crashes and lost connections per device, also for newcomers', async () => {
  const report = (session: string, device: string | null, kind: string, message: string | null = null) =>
    world.sql(
      visitor,
      `insert into client_quality_events (session_id, user_id, event_kind, error_message, platform)
      values ($1, $2, $3, $4, 'web')`,
      [session, device, kind, message],
    )
  await world.setNow('2026-06-05T10:05:00Z')
  for (const newcomer of ['1', '2', '3']) await report(newcomer, null, 'cold_start')
  // This newcomer has agreed to analytics after the first report.
  await report('4', null, 'cold_start')
  await report('4', 'device-a', 'uncaught_error')
  for (const visit of ['5', '6', '7']) await report(visit, 'device-b', 'cold_start')
  for (const message of ['ws_onerror', 'ws_close_before_connect']) await report('7', 'device-b', 'ws_drop', message)
  const [row] = await world.asOwner("select private.quality_figures(app_now() - interval '1 hour') as figures")
  // Sessions 1 to 3 have no device id and count as one device each. Session 4 counts once, as
  // device-a, despite its first report without an id, and sessions 5 to 7 are all device-b. That
  // makes 5 devices: one crashed, which leaves 80 percent, and one lost its connection, which is
  // 20 percent.
  expect(row?.figures).toMatchObject({
    quality_devices_count: 5,
    crash_free_users_pct: 80,
    network_error_rate_pct: 20,
  })
})
