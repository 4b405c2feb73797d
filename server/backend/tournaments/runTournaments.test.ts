import { expect, it } from 'vitest'
import { openDatabase } from '../openDatabase'
import { runTournaments } from './runTournaments'

it('seeds cups whose open round ended while the server was off, and all others when the round ends', async () => {
  const clockOffsetMs = Date.parse('2026-06-21T12:00Z') - Date.now()
  const database = await openDatabase({ clockOffsetMs })
  const seeded = async () => {
    const sql =
      "select string_agg(event_slug || ' ' || status, ', ' order by event_slug) from tournament_event_brackets"
    return (await database.queryFirstRow({ role: 'owner' }, sql, []))[0]
  }
  await database.queryFirstRow(
    { role: 'owner' },
    "update tournament_events set ends_at = app_now() + interval '5 seconds' where event_slug = 'fathers-day' and phase_key = 'open'",
    [],
  )
  const stop = await runTournaments(database, () => Date.now() + clockOffsetMs)
  expect(await seeded()).toBe('grand-opening cancelled')
  await expect.poll(seeded, { timeout: 30_000 }).toBe('fathers-day cancelled, grand-opening cancelled')
  stop()
  await database.close()
}, 60_000)
