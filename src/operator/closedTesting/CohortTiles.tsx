import { FigureGrid, FigureTile } from '../frame/FigureTile'
import { UNKNOWN, formatKpiInt as whole } from '../kpis/kpiFormats'
import type { ClosedTestingSnapshot } from './closedTestingSnapshot'
import { cohortDaysLeft } from './cohortTexts'

type CohortTile = {
  id: string
  label: string
  figure: (cohort: ClosedTestingSnapshot) => string
  sub: (cohort: ClosedTestingSnapshot) => { text: string; isWarning?: boolean }
}

const TILES: readonly CohortTile[] = [
  {
    id: 'cohort',
    label: 'Linked testers',
    figure: (cohort) => `${whole(cohort.cohort_size)} / ${whole(cohort.min_cohort)}`,
    sub: ({ cohort_size: size, min_cohort: wanted }) =>
      size < wanted
        ? { text: `${whole(wanted - size)} below our internal QA target`, isWarning: true }
        : { text: 'at our internal QA target' },
  },
  {
    id: 'active',
    label: 'Active in app today',
    figure: (cohort) => whole(cohort.active_today_count),
    sub: () => ({ text: 'last 24 h (UTC) · our analytics' }),
  },
  {
    id: 'at-risk',
    label: 'Silent ≥ 24 h',
    figure: (cohort) => whole(cohort.at_risk_count),
    sub: ({ at_risk_count: silent }) =>
      silent > 0
        ? { text: 'in-app silence — verify Play Console for official status', isWarning: true }
        : { text: 'all linked testers seen in the last 24 h' },
  },
  {
    id: 'days-remaining',
    label: 'Days left in our window',
    figure: (cohort) => `${cohortDaysLeft(cohort)} d`,
    sub: (cohort) => ({ text: `of ${cohort.window_days} d analytics window — not the Play Console clock` }),
  },
]

export const CohortTiles = ({ cohort }: { cohort: ClosedTestingSnapshot | undefined }) => (
  <section aria-label="Cohort primary tiles" data-testid="founder-closed-testing-primary-grid">
    <FigureGrid label="Linked testers at a glance" columns={4}>
      {TILES.map(({ id, label, figure, sub }) => {
        const note = cohort && sub(cohort)
        const testId = `founder-closed-testing-tile-${id}`
        return (
          <FigureTile
            key={id}
            testId={testId}
            label={label}
            figure={cohort ? figure(cohort) : UNKNOWN}
            figureTestId={`${testId}-num`}
            sub={note && <span className={note.isWarning ? 'is-warn' : undefined}>{note.text}</span>}
          />
        )
      })}
    </FigureGrid>
  </section>
)
