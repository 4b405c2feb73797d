/*
 * Turns values of the closed testing snapshot into texts, flags and day counts for display. The
 * functions keep no state, and those that depend on the current time accept it as a parameter that
 * defaults to now, so a caller can fix it.
 */
import { formatRelativeTime } from '../../shell/texts/relativeTime'
import { formatKpiInt } from '../kpis/kpiFormats'
import type { ClosedTestingSnapshot, CohortDay, CohortVerdict } from './closedTestingSnapshot'

const DAY_MS = 86_400_000

export const VERDICTS: Readonly<Record<CohortVerdict, { text: string; tone: string }>> = {
  healthy: { text: 'Active in app today', tone: 'is-healthy' },
  below_quota: { text: 'Quiet in app today', tone: 'is-below-quota' },
  at_risk: { text: 'Some testers silent', tone: 'is-at-risk' },
  no_cohort: { text: 'No linked testers yet', tone: 'is-no-cohort' },
}

export const cohortVerdictSubline = ({ active_today_count: active, cohort_size: cohortSize }: ClosedTestingSnapshot) =>
  `${formatKpiInt(active)} of ${formatKpiInt(cohortSize)} linked testers active in the last 24 h (our analytics)`

/**
 * Counts from the start of the window if that date is readable, otherwise up to its end. An
 * unreadable end gives 0, whatever the start says.
 */
export function cohortDaysLeft(
  window: Pick<ClosedTestingSnapshot, 'window_start' | 'window_end' | 'window_days'>,
  now = Date.now(),
): number {
  const start = Date.parse(window.window_start)
  const end = Date.parse(window.window_end)
  if (Number.isNaN(end)) return 0
  if (Number.isNaN(start)) return Math.max(0, Math.ceil((end - now) / DAY_MS))
  // Rounding down counts a day as used once it is complete, so the full number is shown during the
  // first 24 hours.
  const elapsed = Math.floor((now - start) / DAY_MS)
  // Limiting the elapsed days keeps the result between 0 and the window length: before the start
  // it is the whole window, long after the end it is 0.
  return window.window_days - Math.min(window.window_days, Math.max(0, elapsed))
}

/** Formats "2026-05-28" as "May 28". */
export function formatGridDay(day: string): string {
  // Text that is not a date yields NaN here and is returned unchanged below, so "soon" stays
  // "soon".
  const [year, month, date] = day.split('-').map(Number)
  const at = Date.UTC(year ?? Number.NaN, (month ?? Number.NaN) - 1, date ?? Number.NaN)
  if (Number.isNaN(at)) return day
  // Formatting in UTC matches the UTC timestamp built above; a local time zone west of it would
  // show the previous day.
  return new Date(at).toLocaleDateString('en-US', { month: 'short', day: 'numeric', timeZone: 'UTC' })
}

export const formatLastSeen = (at: string | null, now = Date.now()): string =>
  formatRelativeTime(at, now, { from: 'hours', datedAfterDays: 14, locale: [], unknown: 'never seen' })

export const isInactive = (at: string | null, now = Date.now()): boolean => !at || now - Date.parse(at) > DAY_MS

export const shortenTesterEmail = (email: string): string => (email.length > 28 ? `${email.slice(0, 26)}…` : email)

export const testerDayMarks = (userId: string, days: readonly CohortDay[]): boolean[] =>
  days.map(({ active_user_ids: active }) => active.includes(userId))
