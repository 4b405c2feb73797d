import { beforeAll, expect, it } from 'vitest'
import { type Caller, openWorld, type World } from './world'

const visitor: Caller = { kind: 'visitor' }
let world: World

beforeAll(async () => {
  world = await openWorld()
}, 60_000)

it('lets visitors report, and fill nothing', async () => {
  await world.setNow('2026-03-02T10:05:00Z')
  const ann = await world.newPlayer('ann')
  const report = (session: string, metadata: string) =>
    world.sql(
      visitor,
      `insert into client_quality_events (session_id, event_kind, platform, metadata)
      select $1 || n, 'ws_drop', 'web', $2::jsonb from generate_series(1, 32) n`,
      [session, metadata],
    )
  const look = (player: Caller) =>
    world.call(player, 'record_ad_funnel_event_v1', 'store', 'impression', 'web', null, null, '{}')
  const counts = async () => {
    const [row] = await world.asOwner(`
      select (select count(*)::int from client_quality_events) as reports,
        (select max(length(metadata::text)) from client_quality_events) as largest,
        (select count(*)::int from ad_funnel_events) as views`)
    return row
  }
  await report('a', '{"note":"kept"}')
  await report('b', JSON.stringify({ note: 'x'.repeat(3000) }))
  await look(visitor)
  expect(await counts()).toEqual({ reports: 64, largest: 16, views: 1 })
  // Each of them a session of its own.
  for (let n = 0; n < 70; n += 1) await report(`${n}-`, '{}')
  expect((await counts())?.reports).toBeLessThan(2040)
  await world.asOwner('update private.report_counts set reports = 2000')
  await look(ann)
  await world.asOwner(
    "insert into ad_funnel_events (placement_id, event_kind, platform) values ('store', 'reward_granted', 'web')",
  )
  expect(await counts()).toMatchObject({ views: 2 })

  await world.setNow('2026-06-02T10:05:00Z')
  await report('later', '{}')
  await look(visitor)
  expect(await counts()).toMatchObject({ reports: 32, views: 1 })
}, 60_000)
