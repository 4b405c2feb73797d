import type { ReactNode } from 'react'
import { StatGrid, type StatGridLayout } from '../frame/StatTile'
import { PushDeliverySection } from '../push/PushDeliverySection'
import { AcquisitionFunnel } from './AcquisitionFunnel'
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { HealthNotesStrip, KpiItems, KpiRoadmapPanel } from './KpiNotes'
import { KpiRoadmapTile, KpiTile } from './KpiTile'
import { type KnownKpis, knownKpis } from './knownKpis'
import { ACQUISITION_ITEMS, MONETIZATION_ITEMS, QUALITY_ITEMS } from './kpiDiagnostics'
import type { KpiTabId } from './kpiTabs'
import {
  ACQUISITION_TILES,
  ENGAGEMENT_TILES,
  type KpiTileSpec,
  MONETIZATION_TILES,
  OVERVIEW_TILES,
  QUALITY_TILES,
  RETENTION_TILES,
  type RoadmapTileSpec,
} from './kpiTiles'
import { RetentionCohortStrip, RetentionCurvePlaceholder } from './RetentionCharts'

/** Data that all panels share. */
type KpiData = {
  snapshot: FounderKpiSnapshot | undefined
  isLoading: boolean
  /** Identifies the operator and the time window. The push statistics are reloaded when this value changes. */
  refreshKey: string
}

type TilesProps = StatGridLayout & {
  tiles: readonly (KpiTileSpec | RoadmapTileSpec)[]
  kpis: KnownKpis
  isLoading: boolean
}

const Tiles = ({ tiles, kpis, isLoading, ...grid }: TilesProps) => (
  <StatGrid {...grid}>
    {tiles.map((tile) =>
      'reason' in tile ? (
        <KpiRoadmapTile key={tile.testId} {...tile} />
      ) : (
        <KpiTile key={tile.testId} {...tile} value={tile.value(kpis)} sub={tile.sub(kpis)} isLoading={isLoading} />
      ),
    )}
  </StatGrid>
)

type PanelProps = KpiData & { kpis: KnownKpis }

const Overview = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles
      label="Primary KPIs"
      testId="founder-kpis-primary-grid"
      columns={4}
      isLeading
      tiles={OVERVIEW_TILES}
      kpis={kpis}
      isLoading={isLoading}
    />
    <HealthNotesStrip snapshot={snapshot} isLoading={isLoading} />
  </>
)

const Engagement = ({ kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Engagement metrics" columns={4} tiles={ENGAGEMENT_TILES} kpis={kpis} isLoading={isLoading} />
    <KpiRoadmapPanel
      testId="founder-kpis-engagement-roadmap"
      title="Session-length & mode-mix histograms unlock at launch"
    >
      How long a session lasts and which modes are played needs event-stream analytics data, which public builds have
      switched off. The histograms appear by themselves once the analytics key is set in the production build.
    </KpiRoadmapPanel>
  </>
)

const Retention = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Retention cohorts" columns={3} tiles={RETENTION_TILES} kpis={kpis} isLoading={isLoading} />
    <RetentionCohortStrip snapshot={snapshot} isLoading={isLoading} />
    <RetentionCurvePlaceholder snapshot={snapshot} />
    <KpiRoadmapPanel testId="founder-kpis-retention-roadmap" title="Cohort retention curves unlock after launch">
      Curves from day 0 to day 30 need a continuous sign-up stream and a server-side cohort roll-up. Both are prepared,
      and the curves appear by themselves once 30 days of post-launch sign-ups exist. The D1 dot is real today; D2 to
      D30 fill in as the cohort matures.
    </KpiRoadmapPanel>
  </>
)

const Monetization = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Monetization KPIs" columns={4} tiles={MONETIZATION_TILES} kpis={kpis} isLoading={isLoading} />
    <KpiItems
      label="Diagnostic metrics"
      testId="founder-kpis-secondary"
      items={MONETIZATION_ITEMS}
      {...{ kpis, snapshot, isLoading }}
    />
  </>
)

const PLANNED_QUALITY_TILES = [
  'Crash-free users %',
  'Cold-start p95 latency',
  'Network-error rate per user',
  'Top crash signature + count',
  'Telemetry stream health',
]

function Quality({ snapshot, kpis, isLoading, refreshKey }: PanelProps) {
  if (!snapshot?.quality_telemetry_active)
    return (
      <KpiRoadmapPanel
        testId="founder-kpis-quality-roadmap"
        title={snapshot ? 'Quality stream live — first telemetry events will appear here' : 'Quality stream loading…'}
        items={PLANNED_QUALITY_TILES}
      >
        {snapshot
          ? 'The client sends its own crash, cold-start and socket-drop telemetry from start-up and flushes it to the quality events table on every page load. The tiles fill in by themselves once the first event of the current window lands. Native Android hang (ANR) detection lies outside this stream.'
          : 'Founder snapshot still loading; the Quality tab populates from public.client_quality_events as soon as the snapshot lands.'}
      </KpiRoadmapPanel>
    )
  return (
    <>
      <Tiles label="Quality KPIs" columns={4} tiles={QUALITY_TILES} kpis={kpis} isLoading={isLoading} />
      <KpiItems
        label="Quality diagnostics"
        testId="founder-kpis-quality-secondary"
        items={QUALITY_ITEMS}
        {...{ kpis, snapshot, isLoading }}
      />
      <PushDeliverySection refreshKey={refreshKey} />
    </>
  )
}

const PLANNED_INSTALL_SOURCES = [
  'Installs by source (Play Store / web / direct APK)',
  'UTM-tagged campaign performance',
  'Organic vs paid split + ROAS',
  'First-30-day LTV by source',
]

const Acquisition = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Acquisition KPIs" columns={2} tiles={ACQUISITION_TILES} kpis={kpis} isLoading={isLoading} />
    <KpiItems label="Acquisition diagnostic" items={ACQUISITION_ITEMS} {...{ kpis, snapshot, isLoading }} />
    <AcquisitionFunnel snapshot={snapshot} isLoading={isLoading} />
    <KpiRoadmapPanel
      testId="founder-kpis-acquisition-roadmap"
      title="Install sources & UTM funnels unlock when the Play Install Referrer SDK lands"
      items={PLANNED_INSTALL_SOURCES}
    >
      The funnel above is real today: signup, activated, first match, first paid purchase, from the backend's own
      analytics. Install-source attribution will add one step before it — the Play install referrer on Android and UTM
      tags on the web feed a source label — and then the funnel splits by Google Play, web, direct APK and paid
      campaign. Both pieces are designed but off, so no made-up breakdown is shown.
    </KpiRoadmapPanel>
  </>
)

const PANELS: Readonly<Record<KpiTabId, (props: PanelProps) => ReactNode>> = {
  overview: Overview,
  engagement: Engagement,
  retention: Retention,
  monetization: Monetization,
  quality: Quality,
  acquisition: Acquisition,
}

export function KpiPanel({ tab, ...values }: KpiData & { tab: KpiTabId }) {
  const Panel = PANELS[tab]
  return <Panel {...values} kpis={knownKpis(values.snapshot)} />
}
