/*
 * Shows the ads operator console: one frame whose body switches between an overview and three
 * subpages. The outer component settles who is looking and whether sample data is used, then
 * mounts the inner one under a key that belongs to that identity. The inner component loads the
 * console state once and passes the same `controls` object to whichever view is open, so edits
 * survive a change of view. The status strip also navigates, because its tiles call the setter of
 * the view.
 */
import { useState } from 'react'
import { AdsStatusStrip } from '../ads/AdsStatusStrip'
import { FunnelView, HoldoutView, KillView, OverviewView } from '../ads/AdsViews'
import { type AdsSampleDataMode, PROOF_ACCESS, readProofMode } from '../ads/adsProof'
import { type AdsConsoleView, adsTiles, servingTone } from '../ads/adsTiles'
import { type AdsConsole, useAdsConsole } from '../ads/useAdsConsole'
import { ConsoleFrame, ConsoleHeader, FreshnessIndicator } from '../frame/ConsoleFrame'
import { GatePanel } from '../gate/GatePanel'
import { operatorGate } from '../gate/operatorGate'
import { type Operator, useOperator } from '../gate/useOperator'
import { UNKNOWN } from '../kpis/kpiFormats'

/**
 * Serves the header title, the accessible name of the section and the component itself. Each
 * component is rendered with `controls` as its only prop, so a new view has to work from that
 * alone.
 */
const ADS_CONSOLE_VIEWS = {
  overview: { title: 'Ads Operator Console', View: OverviewView },
  kill: { title: 'Kill Switch', View: KillView },
  holdout: { title: 'Holdout & Notes', View: HoldoutView },
  funnel: { title: '24h Funnel', View: FunnelView },
}

export function AdsOperatorConsole() {
  const operator = useOperator()
  // Read once on mount. A later change of the query string doesn't switch a mounted console
  // between sample and live data.
  const [proof] = useState(() => readProofMode(window.location.search))
  // The key discards unsaved edits when another operator signs in.
  return <Console key={proof ?? operator.testerId} operator={operator} proof={proof} />
}

function Console({ operator, proof }: { operator: Operator; proof: AdsSampleDataMode | undefined }) {
  // Stays above the gate's early return, because hooks must run in the same order on each render.
  const controls = useAdsConsole(operator.testerId, proof !== undefined)
  const [view, setView] = useState<AdsConsoleView>('overview')
  // Sample mode takes its access from a table and doesn't ask the operator's own gate. Otherwise
  // the state of the funnel call takes part in the decision.
  const gate = proof ? operatorGate('ads', PROOF_ACCESS[proof]) : operator.viewOf('ads', controls.funnel)
  if (gate.kind !== 'tester')
    return (
      <ConsoleFrame header={null}>
        <GatePanel page="ads" view={gate} operator={operator} />
      </ConsoleFrame>
    )

  const { title, View } = ADS_CONSOLE_VIEWS[view]
  return (
    <ConsoleFrame
      testId="founder-ads-ops"
      header={
        <ConsoleHeader
          back={
            view === 'overview'
              ? { to: '/founder', label: '‹ Founder Hub', testId: 'fa-back-hub' }
              : { onClick: () => setView('overview'), label: '‹ Overview', testId: 'fa-back-overview' }
          }
          eyebrow="Phase Ads-3 ops · operator console"
          title={title}
        >
          <FreshnessIndicator tone={servingTone(controls.pending)} isOff={!controls.pending}>
            {proof ? 'Sample data' : freshnessText(controls)}
          </FreshnessIndicator>
        </ConsoleHeader>
      }
      footer={
        <footer className="v-bar console-foot">
          <span>
            Audit: every Apply writes a row to <code>ad_serve_config_audit</code>
          </span>
          {controls.isDirty && view !== 'overview' && (
            <span className="is-warn">⚑ unsaved · Apply on this subpage</span>
          )}
        </footer>
      }
    >
      <div className="v-body">
        <AdsStatusStrip tiles={adsTiles(controls.pending, controls.rows)} onOpen={setView} />
        <section className="ads-view" aria-label={title} data-testid={`fa-view-${view}`}>
          <View controls={controls} />
        </section>
      </div>
    </ConsoleFrame>
  )
}

const TIME_FORMAT: Intl.DateTimeFormatOptions = { hour: '2-digit', minute: '2-digit', second: '2-digit' }

/**
 * A known load time wins over `isLoading`, so a refresh keeps showing the last time instead of
 * flickering to "Loading…". The placeholder remains for the case that nothing has been loaded and
 * nothing is on its way, such as after a failed first load.
 */
function freshnessText({ loadedAt, isLoading }: AdsConsole): string {
  if (loadedAt) return `Live · ${new Date(loadedAt).toLocaleTimeString(undefined, TIME_FORMAT)}`
  return isLoading ? 'Loading…' : UNKNOWN
}
