/*
 * Draws the retention curve and the strip of first-day figures. `retentionCurve` supplies the
 * points in days and percent and says whether the first one is measured; the helpers here convert
 * them to SVG coordinates. The strip reads its figures through `knownKpis` instead, so both parts
 * depend only on the snapshot and not on each other.
 */
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { knownKpis } from './knownKpis'
import { formatKpiInt, formatWholePct } from './kpiFormats'
import { retentionCurve } from './retentionCurve'
import '../../shell/controls/controls.css'
import './RetentionCharts.css'

/**
 * Spreads 30 days over 564 units, with a margin of 18 on both sides of the 600 wide view box. Day
 * 0 lies at 18, day 7 at 149.6 and day 30 at 582.
 */
const dayToX = (day: number) => 18 + (day / 30) * 564
/**
 * SVG counts y downwards, hence the subtraction: 100% lies at 8, 50% at 40 and 0% at 72. That
 * leaves room below the base line for the day labels at 79.
 */
const percentToY = (percent: number) => 72 - (percent / 100) * 64
/**
 * Only places the labels on the axis; the dots come from `retentionCurve`. The scale is linear, so
 * days 0 and 1 are just 18.8 units apart.
 */
const DAYS = [0, 1, 7, 14, 30]

/**
 * Kept in days and percent throughout. Only `Line` and `Dot` convert to coordinates, so a change
 * of scale has to be made in one place.
 */
type Point = { day: number; percent: number }
const Line = ({ from, to, className }: { from: Point; to: Point; className: string }) => (
  <line
    className={className}
    x1={dayToX(from.day)}
    y1={percentToY(from.percent)}
    x2={dayToX(to.day)}
    y2={percentToY(to.percent)}
  />
)
/**
 * Unlike the position, `radius` is in view box units and is not converted.
 */
type DotProps = { at: Point; radius: number; className: string; testId?: string }
const Dot = ({ at, radius, className, testId }: DotProps) => (
  <circle className={className} cx={dayToX(at.day)} cy={percentToY(at.percent)} r={radius} data-testid={testId} />
)

export function RetentionCurvePlaceholder({ snapshot }: { snapshot: FounderKpiSnapshot | undefined }) {
  // `isReal` covers only the step from day 0 to the first point. It switches that line and that
  // dot to the measured style, and everything after it stays in the pending style in either case.
  const { isReal, first, laterPoints, end } = retentionCurve(snapshot)
  // A cohort is complete on its first day, so the curve starts at 100% without needing data.
  const start = { day: 0, percent: 100 }
  return (
    <figure
      className="v-card console-panel kpi-chart"
      role="img"
      aria-label="Day-0 to Day-30 retention curve placeholder"
      data-testid="founder-kpis-retention-curve"
    >
      <figcaption className="console-panel-head">
        <h2>Cohort retention curve</h2>
        <span className="v-note curve-legend">
          <i /> real <i className="is-pending" /> drawn
        </span>
      </figcaption>
      <svg viewBox="0 0 600 82" aria-hidden="true">
        <Line className="curve-base" from={{ day: 0, percent: 0 }} to={{ day: 30, percent: 0 }} />
        <Line className="curve-guide" from={{ day: 0, percent: 50 }} to={{ day: 30, percent: 50 }} />
        <Line className={isReal ? 'curve-real' : 'curve-pending'} from={start} to={first} />
        <Line className="curve-pending" from={first} to={end} />
        <Dot className="curve-dot" at={start} radius={3.6} />
        {isReal ? (
          <Dot className="curve-dot" at={first} radius={4} testId="founder-kpis-retention-curve-d1-dot" />
        ) : (
          <Dot className="curve-dot is-pending" at={first} radius={3.4} />
        )}
        {laterPoints.map((at) => (
          <Dot key={at.day} className="curve-dot is-pending" at={at} radius={3} />
        ))}
        {DAYS.map((day) => (
          <text key={day} x={dayToX(day)} y={79}>
            D{day}
          </text>
        ))}
      </svg>
      <p className="v-note">The dashed line and the hollow dots are a drawing. They are not measured.</p>
    </figure>
  )
}

type CohortStripProps = { snapshot: FounderKpiSnapshot | undefined; isLoading: boolean }

export function RetentionCohortStrip({ snapshot, isLoading }: CohortStripProps) {
  // Also called without a snapshot; the formatters then have to cope with missing values.
  const knownValues = knownKpis(snapshot)
  // The ids become part of the test ids, for example `founder-kpis-retention-rate`.
  const cells = [
    { id: 'cohort-size', label: 'D1 cohort', text: formatKpiInt(knownValues.d1_retention_cohort_size) },
    { id: 'retained', label: 'Returned', text: formatKpiInt(knownValues.d1_retention_retained) },
    { id: 'rate', label: 'Rate', text: formatWholePct(knownValues.d1_retention_pct) },
  ]
  // Loading swaps the three texts for an ellipsis but keeps the cells. The note below depends on a
  // flag from the data; the cohort size is not compared with a threshold here.
  return (
    <section className="kpi-cohort" aria-label="D1 cohort detail" data-testid="founder-kpis-retention-cohort-strip">
      <dl className="console-pairs">
        {cells.map(({ id, label, text }) => (
          <div key={id}>
            <dt>{label}</dt>
            <dd data-testid={`founder-kpis-retention-${id}`}>{isLoading ? '…' : text}</dd>
          </div>
        ))}
      </dl>
      {knownValues.d1_retention_low_confidence && (
        <p className="v-note is-warn" data-testid="founder-kpis-retention-low-confidence">
          Cohort n={formatKpiInt(knownValues.d1_retention_cohort_size)} is below the low-confidence threshold; the rate
          is directional only. Solid signal lands around n ≥ 30.
        </p>
      )}
    </section>
  )
}
