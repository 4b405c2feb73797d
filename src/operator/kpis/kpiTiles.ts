import type { KnownFigures } from './knownFigures'
import { type Figure, formatKpiInt as int, type KpiFormat, formatKpiRatio as ratio } from './kpiFormats'
import { type SubLine, say, warn } from './subLine'

export type KpiTileSpec = {
  testId: string
  label: string
  format: KpiFormat
  value: (figures: KnownFigures) => Figure
  sub: (figures: KnownFigures) => SubLine
}
/** A planned tile, with the reason why its number is not available yet. */
export type RoadmapTileSpec = { testId: string; label: string; reason: string }

const activation = (testId: string): KpiTileSpec => ({
  testId,
  label: 'Activation',
  format: 'pct',
  value: (k) => k.signin_conversion_pct,
  sub: (k) =>
    k.new_signups === 0
      ? warn('no new signups in window')
      : say`${int(k.signups_who_became_active)} of ${int(k.new_signups)} new`,
})

const dayOneRetention = (testId: string, doubt: string, returned: string): KpiTileSpec => ({
  testId,
  label: 'D1 retention',
  format: 'pct',
  value: (k) => k.d1_retention_pct,
  sub: (k) =>
    k.d1_retention_low_confidence
      ? warn(`cohort n=${int(k.d1_retention_cohort_size)} — ${doubt}`)
      : [
          ...say`${int(k.d1_retention_retained)} of ${int(k.d1_retention_cohort_size)}`,
          { kind: 'text', text: ` ${returned}` },
        ],
})

export const OVERVIEW_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-dau',
    label: 'DAU',
    format: 'int',
    value: (k) => k.dau_count,
    sub: () => say`distinct active users`,
  },
  {
    testId: 'founder-kpi-matches',
    label: 'Matches',
    format: 'int',
    value: (k) => k.matches_completed,
    sub: (k) => say`${ratio(k.matches_per_dau)} per DAU`,
  },
  activation('founder-kpi-activation'),
  dayOneRetention('founder-kpi-d1', 'needs more data', 'returned'),
]

export const ENGAGEMENT_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-ads',
    label: 'Ads watched',
    format: 'int',
    value: (k) => k.ad_grants,
    sub: (k) => (k.ad_grants === 0 ? warn('no rewarded views in window') : say`${ratio(k.ads_per_dau)} per DAU`),
  },
  {
    testId: 'founder-kpi-eng-matches-per-dau',
    label: 'Matches per DAU',
    format: 'ratio',
    value: (k) => k.matches_per_dau,
    sub: (k) => say`${int(k.matches_completed)} total`,
  },
  {
    testId: 'founder-kpi-eng-private-tables',
    label: 'Private tables',
    format: 'int',
    value: (k) => k.private_tables_created,
    sub: (k) => (k.private_tables_created === 0 ? warn('no private rooms created') : say`created in window`),
  },
  {
    testId: 'founder-kpi-eng-rewarded-coins',
    label: 'Rewarded coins',
    format: 'int',
    value: (k) => k.rewarded_coins_credited,
    sub: () => say`credited from rewarded ads`,
  },
]

export const RETENTION_TILES: readonly (KpiTileSpec | RoadmapTileSpec)[] = [
  dayOneRetention('founder-kpi-ret-d1', 'low confidence', 'returned next day'),
  {
    testId: 'founder-kpi-ret-d7',
    label: 'D7 retention',
    reason: 'Requires ≥ 7 d of post-launch sign-up cohorts.',
  },
  {
    testId: 'founder-kpi-ret-d30',
    label: 'D30 retention',
    reason: 'Requires ≥ 30 d of post-launch sign-up cohorts.',
  },
]

const uncovered = (receipts = 0): SubLine =>
  receipts > 0 ? [{ kind: 'text', text: ' · ' }, ...warn(`${int(receipts)} uncovered`)] : []

export const MONETIZATION_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-revenue',
    label: 'Gross revenue (list-price)',
    format: 'usd_cents',
    value: (k) => k.revenue_usd_cents_total,
    sub: (k) =>
      k.revenue_usd_cents_total === 0
        ? warn('no real-user purchases in window')
        : [...say`list-price · ${int(k.paying_users)} paying users`, ...uncovered(k.revenue_unknown_sku_receipts)],
  },
  {
    testId: 'founder-kpi-paying',
    label: 'Paying users',
    format: 'int',
    value: (k) => k.paying_users,
    sub: (k) => (k.paying_users === 0 ? warn('no paid IAPs yet') : say`${int(k.iap_successes)} verified receipts`),
  },
  {
    testId: 'founder-kpi-arpdau',
    label: 'ARPDAU (list)',
    format: 'usd_cents',
    value: (k) => k.arpdau_usd_cents,
    sub: (k) => (k.dau_count === 0 ? warn('DAU=0 in window') : say`gross ÷ ${int(k.dau_count)} DAU`),
  },
  {
    testId: 'founder-kpi-mon-attempt-rate',
    label: 'IAP attempt rate',
    format: 'pct',
    value: (k) => k.iap_attempt_rate_pct,
    sub: (k) => say`${int(k.iap_attempts_ledger)} attempts`,
  },
  {
    testId: 'founder-kpi-mon-coin-balance',
    label: 'Coin balance',
    format: 'int',
    value: (k) =>
      k.coin_source_total === undefined || k.coin_sink_total === undefined
        ? undefined
        : k.coin_source_total - k.coin_sink_total,
    sub: (k) => say`${int(k.coin_source_total)} in · ${int(k.coin_sink_total)} out`,
  },
  {
    testId: 'founder-kpi-mon-receipts',
    label: 'Receipts',
    format: 'int',
    value: (k) => k.iap_successes,
    sub: () => say`verified successful IAPs`,
  },
]

function networkSub(k: KnownFigures): SubLine {
  if (k.dau_count === 0) return warn('DAU=0 in window')
  if (k.quality_events_count === 0) return warn('no telemetry in window')
  return k.network_error_rate_pct === 0 ? say`no reachability incidents` : say`WS drops + fetch errors ÷ DAU`
}

export const QUALITY_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-quality-crash-free',
    label: 'Crash-free users',
    format: 'pct',
    value: (k) => k.crash_free_users_pct,
    sub: (k) =>
      k.dau_count === 0
        ? warn('DAU=0 in window')
        : say`${int(k.dau_count)} users · ${int(k.quality_events_count)} events`,
  },
  {
    testId: 'founder-kpi-quality-cold-start',
    label: 'Cold-start p95',
    format: 'int',
    value: (k) => k.cold_start_p95_ms,
    sub: (k) =>
      k.cold_start_p95_ms === undefined ? warn('no cold-starts yet') : say`milliseconds · tap-icon → first paint`,
  },
  {
    testId: 'founder-kpi-quality-network-error',
    label: 'Network errors / user',
    format: 'pct',
    value: (k) => k.network_error_rate_pct,
    sub: networkSub,
  },
  {
    testId: 'founder-kpi-quality-events',
    label: 'Telemetry events',
    format: 'int',
    value: (k) => k.quality_events_count,
    sub: () => say`events ingested in window`,
  },
]

export const ACQUISITION_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-acq-signups',
    label: 'New signups',
    format: 'int',
    value: (k) => k.new_signups,
    sub: () => say`in this window`,
  },
  activation('founder-kpi-acq-activation'),
]
