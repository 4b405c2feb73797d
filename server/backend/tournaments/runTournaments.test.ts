/*
 * Checks that cups are processed at the start and again by the timer, using a real database, and
 * that the deployment guide contains the same statements.
 */
import { readFileSync } from 'node:fs'
import { afterEach, expect, it, vi } from 'vitest'
import { openDatabase } from '../openDatabase'
import { runTournaments, TOURNAMENT_STATEMENTS } from './runTournaments'

afterEach(() => void vi.useRealTimers())

it('seeds cups whose open round ended while the server was off, and the others within a minute', async () => {
  // Only intervals are faked; the database and expect.poll still need real timeouts.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const database = await openDatabase({ clockOffsetMs: Date.parse('2026-06-21T12:00Z') - Date.now() })
  const readFirst = async (sql: string) => (await database.queryFirstRow({ role: 'owner' }, sql, []))[0]
  const seededCups = () =>
    readFirst("select string_agg(event_slug || ' ' || status, ', ' order by event_slug) from tournament_event_brackets")
  const stop = await runTournaments(database)
  expect(await seededCups()).toBe('grand-opening cancelled')
  await readFirst("update tournament_events set ends_at = app_now() where event_slug = 'fathers-day'")
  vi.advanceTimersByTime(60_000)
  // Advancing the timer starts the statements but does not wait for them, hence the polling.
  await expect.poll(seededCups).toBe('fathers-day cancelled, grand-opening cancelled')
  stop()
  await database.close()
})

it('runs the statements of the guide for deployments', () => {
  // Removes the indentation in the guide, because the joined statements have none.
  const guide = readFileSync('docs/deploying.md', 'utf8').replaceAll(/\n +/g, '\n')
  expect(guide).toContain(TOURNAMENT_STATEMENTS.join('\n'))
})
