/*
 * Draws the acquisition funnel as an ordered list with one row per step. `acquisitionSteps`
 * derives the steps from the snapshot, and each row shows a count, a share and a bar. The steps
 * are also built when there is no snapshot, so the rows keep their place while data loads.
 */
import { Card } from '../../shell/controls/Card'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { acquisitionSteps, type FunnelStep } from './acquisitionSteps'
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { formatKpiInt, formatWholePct } from './kpiFormats'
import './AcquisitionFunnel.css'

/** Returns the width of a bar. An empty step still has a minimum width. */
function barWidth({ value, percent }: FunnelStep): number {
  // An unknown count gets no bar at all, which sets it apart from a real zero. A known step at 0%
  // is drawn 2 wide, one at 45% is drawn 45 wide, and one at 130% is cut to 100.
  if (value === undefined) return 0
  return Math.min(100, Math.max(2, percent ?? 0))
}

type AcquisitionFunnelProps = { snapshot: FounderKpiSnapshot | undefined; isLoading: boolean }

/**
 * Loading replaces only the count by an ellipsis. The anchor step shows a fixed 100%, since the
 * other shares are measured against it.
 */
export const AcquisitionFunnel = ({ snapshot, isLoading }: AcquisitionFunnelProps) => (
  <Card className="console-panel" aria-label="Acquisition funnel" data-testid="founder-kpis-acquisition-funnel">
    <header className="console-panel-head">
      <h2>Acquisition funnel</h2>
      <span className="v-note">% of signups who reach each step</span>
    </header>
    <ol className="kpi-funnel">
      {acquisitionSteps(snapshot).map((step) => (
        <li
          key={step.id}
          data-absent={step.value === undefined || undefined}
          data-anchor={step.isAnchor}
          data-testid={`founder-kpis-funnel-${step.id}`}
        >
          <span>{step.label}</span>
          <b data-testid={`founder-kpis-funnel-${step.id}-value`}>{isLoading ? '…' : formatKpiInt(step.value)}</b>
          <span className="v-note funnel-percent">{step.isAnchor ? '100%' : formatWholePct(step.percent)}</span>
          <ProgressBar value={barWidth(step)} />
          {step.hint && <small>{step.hint}</small>}
        </li>
      ))}
    </ol>
  </Card>
)
