/*
 * Composes the content of each KPI tab from tiles, secondary numbers, charts and roadmap cards.
 * `KpiPanel` is the entry: it looks up the component for the tab and derives the known values from
 * the snapshot once, so that all parts of a panel work with the same figures. The panels hold no
 * state and mainly choose which specs go into which grid. Loading is passed down, and each part
 * decides how to show it.
 */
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
  /**
   * `undefined` as long as no snapshot is available. This is separate from `isLoading`, and the
   * quality panel relies on the snapshot alone to choose its text.
   */
  snapshot: FounderKpiSnapshot | undefined
  isLoading: boolean
  /** Changes with the operator and with each refresh. The push statistics are then loaded again. */
  refreshKey: string
}

/**
 * Combines the layout of the grid with the specs to show in it. A spec holds functions rather than
 * values, so the spec lists can be constants outside the components.
 */
type TilesProps = StatGridLayout & {
  tiles: readonly (KpiTileSpec | RoadmapTileSpec)[]
  kpis: KnownKpis
  isLoading: boolean
}

/**
 * The `reason` property tells the two kinds of spec apart: a tile with a reason is a roadmap tile
 * and needs no figures. For the others, `value` and `sub` are called with the known values here,
 * and the results override the functions that the spread has just passed. The spread must
 * therefore come first. The remaining props go to the grid unchanged.
 */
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

/**
 * Each panel gets the full set of props and picks what it needs, which lets them share one table.
 * Only the quality panel uses `refreshKey`.
 */
type PanelProps = KpiData & { kpis: KnownKpis }

/**
 * The only panel with leading tiles. The health notes follow the grid and vanish while loading or
 * when there are none.
 */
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
    <KpiRoadmapPanel testId="founder-kpis-engagement-roadmap" title="How long matches last, and which modes are played">
      The backend does not count this. If the build has an analytics key, the analytics service shows both, for players
      who have agreed to it.
    </KpiRoadmapPanel>
  </>
)

/**
 * The curve gets no loading flag: without a snapshot it still draws itself, using whatever
 * `retentionCurve` returns for `undefined`. The strip above it shows placeholders instead.
 */
const Retention = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Retention cohorts" columns={3} tiles={RETENTION_TILES} kpis={kpis} isLoading={isLoading} />
    <RetentionCohortStrip snapshot={snapshot} isLoading={isLoading} />
    <RetentionCurvePlaceholder snapshot={snapshot} />
    <KpiRoadmapPanel testId="founder-kpis-retention-roadmap" title="Only the first day is calculated">
      The backend does not count yet who returns on later days. The D1 dot is real, and the rest of the curve is a
      drawing.
    </KpiRoadmapPanel>
  </>
)

/**
 * The tiles carry the main figures. The items below also get the raw snapshot, because their text
 * functions accept it next to the known values.
 */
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

/**
 * Shown as a bullet list in place of the real tiles until telemetry is active. The texts also
 * serve as list keys.
 */
const PLANNED_QUALITY_TILES = [
  'Crash-free users %',
  'Cold-start p95 latency',
  'Network-error rate per user',
  'Top crash signature + count',
  'Telemetry stream health',
]

function Quality({ snapshot, kpis, isLoading, refreshKey }: PanelProps) {
  // Covers two situations with one card. Without a snapshot the title says that the stream is
  // loading; with a snapshot whose telemetry flag is not set, it says that the first events are
  // awaited. Only a set flag leads on to the tiles.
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
  // The push section is mounted only on this path, so it is absent as long as the telemetry flag
  // is not set, whatever push data there may be.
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

/**
 * Tiles, diagnostics and funnel all draw on the same snapshot; only the roadmap card at the end is
 * static.
 */
const Acquisition = ({ snapshot, kpis, isLoading }: PanelProps) => (
  <>
    <Tiles label="Acquisition KPIs" columns={2} tiles={ACQUISITION_TILES} kpis={kpis} isLoading={isLoading} />
    <KpiItems label="Acquisition diagnostic" items={ACQUISITION_ITEMS} {...{ kpis, snapshot, isLoading }} />
    <AcquisitionFunnel snapshot={snapshot} isLoading={isLoading} />
    <KpiRoadmapPanel
      testId="founder-kpis-acquisition-roadmap"
      title="Where new players come from is not counted yet"
      items={PLANNED_INSTALL_SOURCES}
    >
      The funnel above is real today: signup, activated, first match, first paid purchase, from the backend's own
      figures. To split it by source, the game would have to read the install referrer on Android and UTM tags on the
      web.
    </KpiRoadmapPanel>
  </>
)

/**
 * The `Record` type demands one panel per tab id, so a new tab doesn't compile until it has an
 * entry here.
 */
const PANELS: Readonly<Record<KpiTabId, (props: PanelProps) => ReactNode>> = {
  overview: Overview,
  engagement: Engagement,
  retention: Retention,
  monetization: Monetization,
  quality: Quality,
  acquisition: Acquisition,
}

export function KpiPanel({ tab, ...values }: KpiData & { tab: KpiTabId }) {
  // The capital letter is needed: JSX would treat a lower-case `panel` as an HTML element. Each
  // tab is a different component type, so switching tabs unmounts the old panel and discards the
  // state of its children.
  const Panel = PANELS[tab]
  return <Panel {...values} kpis={knownKpis(values.snapshot)} />
}
