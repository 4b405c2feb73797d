/*
 * Checks how a closed testing response is validated and how its dates, addresses and activity are
 * turned into text. A fake client feeds raw data through the real fetch function, while the text
 * helpers get a fixed time so that results do not depend on the clock.
 */
import { expect, test } from 'vitest'
import { fetchClosedTestingCohort } from './closedTestingSnapshot'
import { cohortDaysLeft, formatGridDay, isInactive, shortenTesterEmail } from './cohortTexts'

/**
 * Mixes good and bad rows on purpose: a tester without an e-mail address, a null tester, a numeric
 * user id, a day without ids and an empty day.
 */
const COHORT = {
  window_days: 14,
  window_start: '2026-05-20T00:00:00Z',
  window_end: '2026-06-03T00:00:00Z',
  generated_at: '2026-05-28T12:00:00Z',
  min_cohort: 12,
  cohort_size: 2,
  active_today_count: 1,
  at_risk_count: 1,
  verdict: 'at_risk',
  roster: [{ user_id: 'a', email: 'a@example.com', signed_up_on: '2026-05-20' }, { user_id: 'b' }, null],
  day_grid: [{ day: '2026-05-28', active_user_ids: ['a', 7] }, { day: '2026-05-27' }, {}],
}
const fetchCohort = (data: unknown) => fetchClosedTestingCohort({ rpc: async () => ({ data, error: null }) })

test('invalid rows are omitted, and an unknown verdict rejects the whole response', async () => {
  expect(await fetchCohort(COHORT)).toMatchObject({
    ok: true,
    value: {
      roster: [{ user_id: 'a', last_active_at: null, matches_completed: 0, provider: null }],
      day_grid: [
        { day: '2026-05-28', active_user_ids: ['a'] },
        { day: '2026-05-27', active_user_ids: [] },
      ],
    },
  })
  // These fields have no fallback, so one wrong value makes the whole response unreadable, even a
  // count sent as text.
  for (const invalidFields of [{ verdict: 'fine' }, { roster: null }, { cohort_size: '2' }])
    expect(await fetchCohort({ ...COHORT, ...invalidFields })).toMatchObject({ ok: false, reason: 'unreadable' })
})

test('shows the remaining days of the test period', () => {
  const daysLeftText = (now: string, window: Partial<typeof COHORT> = {}) =>
    cohortDaysLeft({ ...COHORT, ...window }, Date.parse(now))
  // Eight and a half days have passed since the start. Eight full days count, and 14 − 8 leaves 6.
  expect(daysLeftText('2026-05-28T12:00:00Z')).toBe(6)
  expect(daysLeftText('2026-05-01T00:00:00Z')).toBe(14)
  expect(daysLeftText('2026-07-01T00:00:00Z')).toBe(0)
  // Without a readable start, the 1.5 days until the end are rounded up to 2.
  expect(daysLeftText('2026-06-01T12:00:00Z', { window_start: '?' })).toBe(2)
  expect(daysLeftText('2026-05-28T12:00:00Z', { window_end: '?' })).toBe(0)
})

test('shortens testers’ addresses, formats days, and shows days without activity', () => {
  // This address has exactly 28 characters, the longest that is kept whole. One more letter causes
  // the cut after 26 characters.
  const address = `${'a'.repeat(16)}@example.com`
  expect([address, `a${address}`].map(shortenTesterEmail)).toEqual([address, `${'a'.repeat(17)}@example.…`])
  expect(['2026-05-28', 'soon'].map(formatGridDay)).toEqual(['May 28', 'soon'])
  const now = Date.parse('2026-05-28T12:00:00Z')
  // One second more than 24 hours is inactive, exactly 24 hours is not.
  expect([null, '2026-05-27T11:59:59Z', '2026-05-27T12:00:00Z'].map((at) => isInactive(at, now))).toEqual([
    true,
    true,
    false,
  ])
})
