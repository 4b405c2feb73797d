/*
 * Checks the ticker at fixed instants, so the results do not depend on the day of the run. The
 * tables cover which items appear and in what order, whether the ticker and the tournaments page
 * agree about a start, and how remaining time is rounded. The first two read the real event data,
 * so moving an event there means new rows here.
 */
import { expect, test, vi } from 'vitest'
import { CUP_ENTRY_COINS } from '../../../economy/catalogues/prices'
import { formatCount } from '../../../shell/texts/numberTexts'
import { findCalendarEvent } from '../../../tournaments/calendar/eventCalendar'
import { phaseStatusAt } from '../../../tournaments/calendar/phaseStatus'
import { hubStatusLabel } from '../../../tournaments/schedule/hubStatus'
import { buildTickerItems, relativeStartText } from './tickerItems'

/**
 * Adds the seconds and milliseconds that most rows leave out: `2026-07-30T00:00Z` becomes
 * `2026-07-30T00:00:00.000Z`.
 */
const keysAt = (iso: string) => buildTickerItems(new Date(iso).toISOString()).map(({ key }) => key)
const PERMANENT_ITEMS = ['daily-bonus', 'private-tables']

// Several rows sit on both sides of a limit: the Diwali event is missing one millisecond before 25
// October and listed from midnight. The order of the keys is checked too.
test.each([
  ['2026-07-30T00:00Z', PERMANENT_ITEMS],
  ['2026-07-22T00:00Z', PERMANENT_ITEMS],
  ['2026-07-21T23:59:59Z', [...PERMANENT_ITEMS, 'recent-summer_streak_2026']],
  ['2026-11-10T00:00Z', ['live-diwali_cup_2026', ...PERMANENT_ITEMS]],
  ['2026-10-25T00:00Z', ['up-diwali_cup_2026', ...PERMANENT_ITEMS]],
  ['2026-10-24T23:59:59.999Z', PERMANENT_ITEMS],
  // At this time, registration for the first cup has been closed for a minute.
  ['2026-06-18T00:00Z', ['cup-fathers-day', 'cup-poson-heritage', 'live-summer_streak_2026', ...PERMANENT_ITEMS]],
])('at %s the ticker shows %j', (iso, keys) => {
  expect(keysAt(iso)).toEqual(keys)
})

// The cup opens at 06:00 UTC on 21 June. The first row is 31 hours earlier, where elapsed time
// alone would give `tomorrow`, but both places must count 2 days.
test.each([
  ['2026-06-19T23:00Z', 'in 2 days', 'Opens in 2 days'],
  ['2026-06-20T12:00Z', 'in 18 h', 'Open Round · Tomorrow'],
])('at %s the next cup opens %s in the ticker, and "%s" on the tournaments page', (iso, start, label) => {
  // Keeps day counts and labels independent of the time zone of the machine.
  vi.stubEnv('TZ', 'UTC')
  const now = new Date(iso).toISOString()
  const item = buildTickerItems(now).find(({ key }) => key === 'cup-fathers-day')
  expect(item?.text).toBe(`Opens ${start} · ${formatCount(CUP_ENTRY_COINS)} coins a player`)
  expect(hubStatusLabel(phaseStatusAt(findCalendarEvent('fathers-day')!, now)).label).toBe(label)
})

// Everything is rounded down: half a minute gives 0 minutes, and 2879 minutes, one short of two
// days, is still `tomorrow`.
test.each([
  [0.5, 'in 0 min'],
  [59, 'in 59 min'],
  [60, 'in 1 h'],
  [61, 'in 1 h 1 min'],
  [1439, 'in 23 h 59 min'],
  [1440, 'tomorrow'],
  [2879, 'tomorrow'],
  [2880, 'in 2 days'],
  [0, 'starting'],
  [-5, 'starting'],
])('a start in %d minutes is shown as "%s"', (minutes, text) => {
  // The date is arbitrary, because only the difference between the two times matters.
  const now = Date.parse('2026-06-13T12:00Z')
  expect(relativeStartText(new Date(now + minutes * 60_000).toISOString(), new Date(now).toISOString())).toBe(text)
})
