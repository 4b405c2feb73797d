import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import type { KnownFigures } from './knownFigures'
import { formatKpiPct, formatKpiInt as int, topPackLabel, UNKNOWN } from './kpiFormats'

export type KpiItemSpec = {
  testId: string
  label: string
  text: (figures: KnownFigures, snapshot: FounderKpiSnapshot | undefined) => string
}

function revenueCoverage({ paying_users: payers, revenue_known_coverage_pct: covered }: KnownFigures): string {
  if (payers === undefined) return UNKNOWN
  return payers === 0 ? 'no real-user receipts yet' : `${formatKpiPct(covered)} covered`
}

export const MONETIZATION_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-sec-receipts', label: 'Verified receipts', text: (k) => int(k.iap_successes) },
  { testId: 'founder-kpi-sec-top-pack', label: 'Top pack', text: (_, snapshot) => topPackLabel(snapshot) },
  { testId: 'founder-kpi-sec-revenue-coverage', label: 'Revenue coverage', text: revenueCoverage },
  { testId: 'founder-kpi-sec-coin-source', label: 'Coins granted', text: (k) => int(k.coin_source_total) },
  { testId: 'founder-kpi-sec-coin-sink', label: 'Coins spent', text: (k) => int(k.coin_sink_total) },
]

function topCrash({ top_crash_signature: signature, top_crash_count: count }: KnownFigures): string {
  if (count === undefined) return UNKNOWN
  return signature ? `${signature} · ${int(count)}` : 'none in window'
}

function crashSignal({ top_crash_count: count }: KnownFigures): string {
  if (count === undefined) return UNKNOWN
  return count === 0 ? '0 crashes this window' : `${int(count)} hits on top signature`
}

export const QUALITY_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-quality-sec-top-crash', label: 'Top crash', text: topCrash },
  {
    testId: 'founder-kpi-quality-sec-cold-start',
    label: 'Cold-start p95',
    text: (k) => (k.cold_start_p95_ms === undefined ? UNKNOWN : `${int(k.cold_start_p95_ms)} ms`),
  },
  {
    testId: 'founder-kpi-quality-sec-stream-version',
    label: 'Stream version',
    text: (k) => `founder_kpi_summary ${k.aggregator_version ?? UNKNOWN}`,
  },
  { testId: 'founder-kpi-quality-sec-crash-signal', label: 'Crash signal', text: crashSignal },
]

export const ACQUISITION_ITEMS: readonly KpiItemSpec[] = [
  { testId: 'founder-kpi-sec-signups', label: 'New signups', text: (k) => int(k.new_signups) },
]
