/*
 * Renders a closed testing snapshot as two tables, one with the number of active testers by day
 * and one with a row for each tester. Both use the same day grid: the first counts the user ids of
 * a day, the second looks for one tester's id in those lists. The components load nothing
 * themselves; wording, shortening and the 24-hour rule come from the helpers in cohortTexts.
 */
import { useState } from 'react'
import { UNKNOWN, formatKpiInt as whole } from '../kpis/kpiFormats'
import type { ClosedTestingSnapshot, CohortDay, CohortRosterEntry } from './closedTestingSnapshot'
import { formatGridDay, formatLastSeen, isInactive, shortenTesterEmail, testerDayMarks } from './cohortTexts'
import '../../shell/controls/controls.css'
import './CohortActivity.css'

export function CohortDayGrid({ cohort }: { cohort: ClosedTestingSnapshot }) {
  // The initializer runs once on mount, so the highlighted day stays fixed while the component is
  // mounted. The first ten characters of the ISO string are the UTC date, "2026-05-28" for
  // instance, which can be compared directly with the grid's day strings.
  const [today] = useState(() => new Date().toISOString().slice(0, 10))
  const label = 'In-app activity by day (our analytics)'
  return (
    <section className="v-card console-panel" aria-label={label} data-testid="founder-closed-testing-day-grid">
      <h2 className="console-panel-head">{label}</h2>
      <table className="cohort-days" aria-label="Active testers of each day">
        <tbody>
          {cohort.day_grid.map(({ day, active_user_ids: active }) => (
            <tr
              key={day}
              className={['v-row', active.length > 0 && 'is-active', day === today && 'is-today']
                .filter(Boolean)
                .join(' ')}
              data-day={day}
              data-count={active.length}
              data-testid={`founder-closed-testing-day-${day}`}
            >
              <th scope="row">{formatGridDay(day)}</th>
              <td>{active.length}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}

/**
 * The order must match the cells in RosterRow, which are written out by hand. The length also sets
 * the width of the row shown for an empty roster, so a new column needs a new cell there but no
 * other change.
 */
const COLUMNS = ['Tester', 'Provider', 'Signed up', 'Last in app', 'Matches', 'Economy', 'In-app days']

export function CohortRoster({ cohort }: { cohort: ClosedTestingSnapshot }) {
  const label = 'Linked tester activity (our analytics)'
  return (
    <section className="v-card console-panel" aria-label={label} data-testid="founder-closed-testing-roster">
      <h2 className="console-panel-head">{label}</h2>
      <table className="console-table cohort-roster">
        <thead>
          <tr>
            {COLUMNS.map((column) => (
              <th key={column} scope="col">
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {cohort.roster.length === 0 && (
            <tr>
              <td colSpan={COLUMNS.length}>No linked testers seen in the app in this window.</td>
            </tr>
          )}
          {cohort.roster.map((tester) => (
            <RosterRow key={tester.user_id} tester={tester} days={cohort.day_grid} />
          ))}
        </tbody>
      </table>
    </section>
  )
}

/**
 * Takes the whole day grid besides the tester, because a roster entry does not list the days on
 * which the tester was active.
 */
function RosterRow({ tester, days }: { tester: CohortRosterEntry; days: readonly CohortDay[] }) {
  // Holds one boolean per grid day, in grid order. A tester found in the first of two days gives
  // [true, false], drawn as two marks and announced as "1 of 2 days active".
  const activeDays = testerDayMarks(tester.user_id, days)
  // An empty e-mail address becomes the unknown sign because || also replaces an empty string. The
  // provider uses ??, which replaces null but would keep an empty string.
  return (
    <tr data-testid={`founder-closed-testing-roster-row-${tester.user_id}`}>
      <th scope="row" title={tester.email}>
        {/* Testers who signed up by phone have no e-mail address. */}
        {shortenTesterEmail(tester.email) || UNKNOWN}
      </th>
      <td>{tester.provider ?? UNKNOWN}</td>
      <td>{tester.signed_up_on}</td>
      <td className={isInactive(tester.last_active_at) ? 'is-warn' : undefined}>
        {formatLastSeen(tester.last_active_at)}
      </td>
      <td>{whole(tester.matches_completed)}</td>
      <td>{whole(tester.economy_events)}</td>
      <td>
        <span
          className="cohort-marks"
          role="img"
          aria-label={`${activeDays.filter(Boolean).length} of ${days.length} days active`}
        >
          {activeDays.map((isOn, index) => (
            <i key={index} className={isOn ? 'is-on' : undefined} />
          ))}
        </span>
      </td>
    </tr>
  )
}
