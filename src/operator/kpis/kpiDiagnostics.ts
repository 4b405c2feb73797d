/*
 * Defines the rows of label and text that accompany the tiles for monetization, quality and
 * acquisition. Each text is computed from the known key figures, in which a figure with too little
 * data is undefined. Such a figure becomes a dash, which keeps "unknown" apart from a real zero.
 */
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import type { KnownKpis } from './knownKpis'
import { formatKpiPct, formatKpiInt as int, topPackLabel, UNKNOWN } from './kpiFormats'

/**
 * `text` also receives the full snapshot, because the label of the top pack is built from several
 * of its fields at once.
 */
export type KpiItemSpec = {
  testId: string
  label: string
  text: (values: KnownKpis, snapshot: FounderKpiSnapshot | undefined) => string
}

/**
 * The number of payers is undefined only before the first response. With 0 payers the coverage
 * would say nothing about real receipts, so a text replaces it.
 */
function revenueCoverage({ paying_users: payers, revenue_known_coverage_pct: covered }: KnownKpis): string {
  if (payers === undefined) return UNKNOWN
  return payers === 0 ? 'no real-user receipts yet' : `${formatKpiPct(covered)} covered`
}

export const MONETIZATION_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-sec-receipts', label: 'Verified receipts', text: (kpis) => int(kpis.iap_successes) },
  { testId: 'founder-kpi-sec-top-pack', label: 'Top pack', text: (_, snapshot) => topPackLabel(snapshot) },
  { testId: 'founder-kpi-sec-revenue-coverage', label: 'Revenue coverage', text: revenueCoverage },
  { testId: 'founder-kpi-sec-coin-source', label: 'Coins granted', text: (kpis) => int(kpis.coin_source_total) },
  { testId: 'founder-kpi-sec-coin-sink', label: 'Coins spent', text: (kpis) => int(kpis.coin_sink_total) },
]

/**
 * The count is checked first, because it is undefined without quality events; "none in window"
 * would then claim more than is known.
 */
function topCrash({ top_crash_signature: signature, top_crash_count: count }: KnownKpis): string {
  if (count === undefined) return UNKNOWN
  return signature ? `${signature} · ${int(count)}` : 'none in window'
}

/**
 * Goes by the count alone, so hits are reported even if the signature is null.
 */
function crashSignal({ top_crash_count: count }: KnownKpis): string {
  if (count === undefined) return UNKNOWN
  return count === 0 ? '0 crashes this window' : `${int(count)} hits on top signature`
}

export const QUALITY_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-quality-sec-top-crash', label: 'Top crash', text: topCrash },
  {
    testId: 'founder-kpi-quality-sec-cold-start',
    label: 'Cold-start p95',
    // Checked here so that the unit is not appended to a dash.
    text: (kpis) => (kpis.cold_start_p95_ms === undefined ? UNKNOWN : `${int(kpis.cold_start_p95_ms)} ms`),
  },
  {
    testId: 'founder-kpi-quality-sec-stream-version',
    label: 'Stream version',
    text: (kpis) => `founder_kpi_summary ${kpis.aggregator_version ?? UNKNOWN}`,
  },
  { testId: 'founder-kpi-quality-sec-crash-signal', label: 'Crash signal', text: crashSignal },
]

export const ACQUISITION_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-sec-signups', label: 'New signups', text: (kpis) => int(kpis.new_signups) },
]
