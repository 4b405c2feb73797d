/*
 * Checks both sides of each limit at which the text of `formatRelativeTime` changes its unit, with
 * a fixed current time.
 */
import { expect, test } from 'vitest'
import { formatRelativeTime } from './relativeTime'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
/**
 * 12 March 2026 at noon in local time (months count from 0). Noon keeps the expected dates the
 * same in every time zone.
 */
const NOW = new Date(2026, 2, 12, 12).getTime()
const before = (age: number) => new Date(NOW - age).toISOString()

test.each([
  [-5 * MINUTE, 'just now'],
  [MINUTE - 1, 'just now'],
  [MINUTE, '1m ago'],
  [HOUR - 1, '59m ago'],
  [HOUR, '1h ago'],
  [DAY - 1, '23h ago'],
  [DAY, '1d ago'],
  [7 * DAY - 1, '6d ago'],
  [7 * DAY, 'Mar 5'],
])('%i ms ago is shown as %s', (age, text) => {
  expect(formatRelativeTime(before(age), NOW)).toBe(text)
  // Text that is not a date gives the default for an unknown time.
  expect(formatRelativeTime('yesterday', NOW)).toBe('—')
})

test('the smallest unit, the number of days and the text for an unknown time can be set', () => {
  const options = { from: 'hours', datedAfterDays: 14, unknown: 'never seen' } as const
  // With hours as the smallest unit, 59 minutes still count as "just now", and day 14 is the first
  // shown as a date.
  const ages = [59 * MINUTE, HOUR, 13 * DAY, 14 * DAY]
  expect(ages.map((age) => formatRelativeTime(before(age), NOW, options))).toEqual([
    'just now',
    '1h ago',
    '13d ago',
    'Feb 26',
  ])
  expect(formatRelativeTime(null, NOW, options)).toBe('never seen')
})
