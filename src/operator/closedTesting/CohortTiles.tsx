/*
 * Shows four headline numbers of a closed testing snapshot as tiles. A constant table holds the
 * fixed texts and the functions that derive number and subtitle, and the component runs these
 * functions once a snapshot exists. Until then the tiles keep their labels and show the unknown
 * sign, so the layout is already in place.
 */
import { StatGrid, StatTile } from '../frame/StatTile'
import { UNKNOWN, formatKpiInt as whole } from '../kpis/kpiFormats'
import type { ClosedTestingSnapshot } from './closedTestingSnapshot'
import { cohortDaysLeft } from './cohortTexts'

/**
 * Value and subtitle are functions, not texts, because the table is built once at module load,
 * before there is a snapshot. The id becomes part of the test ids.
 */
type CohortTile = {
  id: string
  label: string
  value: (cohort: ClosedTestingSnapshot) => string
  sub: (cohort: ClosedTestingSnapshot) => { text: string; isWarning?: boolean }
}

const TILES: readonly CohortTile[] = [
  {
    id: 'cohort',
    label: 'Linked testers',
    value: (cohort) => `${whole(cohort.cohort_size)} / ${whole(cohort.min_cohort)}`,
    // With 2 testers and a minimum of 12 this warns "10 below our internal QA target". Reaching
    // the minimum exactly already counts as being at the target.
    sub: ({ cohort_size: size, min_cohort: minimum }) =>
      size < minimum
        ? { text: `${whole(minimum - size)} below our internal QA target`, isWarning: true }
        : { text: 'at our internal QA target' },
  },
  {
    id: 'active',
    label: 'Active in app today',
    value: (cohort) => whole(cohort.active_today_count),
    sub: () => ({ text: 'last 24 h (UTC) · our analytics' }),
  },
  {
    id: 'at-risk',
    label: 'Silent ≥ 24 h',
    value: (cohort) => whole(cohort.at_risk_count),
    sub: ({ at_risk_count: silentCount }) =>
      silentCount > 0
        ? { text: 'in-app silence — verify Play Console for official status', isWarning: true }
        : { text: 'all linked testers seen in the last 24 h' },
  },
  {
    id: 'days-remaining',
    label: 'Days left in our window',
    // No time is passed, so the days left are measured from the moment of rendering.
    value: (cohort) => `${cohortDaysLeft(cohort)} d`,
    sub: (cohort) => ({ text: `of ${cohort.window_days} d analytics window — not the Play Console clock` }),
  },
]

export const CohortTiles = ({ cohort }: { cohort: ClosedTestingSnapshot | undefined }) => (
  <section aria-label="Cohort primary tiles" data-testid="founder-closed-testing-primary-grid">
    <StatGrid label="Linked testers at a glance" columns={4}>
      {TILES.map(({ id, label, value, sub }) => {
        // Stays undefined without a snapshot, which leaves the tile without a subtitle.
        const subtitle = cohort && sub(cohort)
        const testId = `founder-closed-testing-tile-${id}`
        return (
          <StatTile
            key={id}
            testId={testId}
            label={label}
            value={cohort ? value(cohort) : UNKNOWN}
            valueTestId={`${testId}-num`}
            sub={subtitle && <span className={subtitle.isWarning ? 'is-warn' : undefined}>{subtitle.text}</span>}
          />
        )
      })}
    </StatGrid>
  </section>
)
