/*
 * Describes the number tiles of each tab as data: a label, a format, and functions that read the
 * value and the small text below it. The functions work on the known key figures, where a figure
 * is undefined before the first response or when it rests on too little data. Values stay
 * unformatted, while numbers inside the small text are formatted at once and become a dash if
 * unknown. Tiles that appear on two tabs come from shared functions.
 */
import type { KnownKpis } from './knownKpis'
import { formatKpiInt as int, type KpiFormat, type KpiValue, formatKpiRatio as ratio } from './kpiFormats'
import { highlightNumbers, type TileSubtext, warningText } from './tileSubtext'

/**
 * `value` returns the raw number and `format` names how to show it. Amounts of money are therefore
 * given in cents, not in dollars.
 */
export type KpiTileSpec = {
  testId: string
  label: string
  format: KpiFormat
  value: (values: KnownKpis) => KpiValue
  sub: (values: KnownKpis) => TileSubtext
}
/** A planned tile, with the reason why its number is not available yet. */
export type RoadmapTileSpec = { testId: string; label: string; reason: string }

/**
 * Used on two tabs, so the caller passes the test id to keep it unique.
 */
const activation = (testId: string): KpiTileSpec => ({
  testId,
  label: 'Activation',
  format: 'pct',
  value: (kpis) => kpis.signin_conversion_pct,
  // Compares with 0 and not for falsiness: before the first response the count is undefined, and
  // the text should then show dashes instead of claiming that nobody signed up.
  sub: (kpis) =>
    kpis.new_signups === 0
      ? warningText('no new signups in window')
      : highlightNumbers`${int(kpis.signups_who_became_active)} of ${int(kpis.new_signups)} new`,
})

/**
 * The two callers differ in wording: `reason` completes the warning for a small cohort,
 * `returnedText` follows the figures of a sufficient one.
 */
const dayOneRetention = (testId: string, reason: string, returnedText: string): KpiTileSpec => ({
  testId,
  label: 'D1 retention',
  format: 'pct',
  value: (kpis) => kpis.d1_retention_pct,
  // `knownKpis` hides the percentage under the same condition, so the warning with the cohort size
  // explains the dash above it.
  sub: (kpis) =>
    kpis.d1_retention_low_confidence
      ? warningText(`cohort n=${int(kpis.d1_retention_cohort_size)} — ${reason}`)
      : [
          ...highlightNumbers`${int(kpis.d1_retention_retained)} of ${int(kpis.d1_retention_cohort_size)}`,
          { kind: 'text', text: ` ${returnedText}` },
        ],
})

export const OVERVIEW_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-dau',
    label: 'Active users',
    format: 'int',
    value: (kpis) => kpis.dau_count,
    sub: () => highlightNumbers`in this window`,
  },
  {
    testId: 'founder-kpi-matches',
    label: 'Matches',
    format: 'int',
    value: (kpis) => kpis.matches_completed,
    // The ratio is undefined without active users, so the text then starts with a dash.
    sub: (kpis) => highlightNumbers`${ratio(kpis.matches_per_dau)} per active user`,
  },
  activation('founder-kpi-activation'),
  dayOneRetention('founder-kpi-d1', 'needs more data', 'returned'),
]

export const ENGAGEMENT_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-ads',
    label: 'Ads watched',
    format: 'int',
    value: (kpis) => kpis.ad_grants,
    // A real 0 gets a warning. The ratio would add nothing to it.
    sub: (kpis) =>
      kpis.ad_grants === 0
        ? warningText('no rewarded views in window')
        : highlightNumbers`${ratio(kpis.ads_per_dau)} per active user`,
  },
  {
    testId: 'founder-kpi-eng-matches-per-dau',
    label: 'Matches per user',
    format: 'ratio',
    value: (kpis) => kpis.matches_per_dau,
    sub: (kpis) => highlightNumbers`${int(kpis.matches_completed)} total`,
  },
  {
    testId: 'founder-kpi-eng-private-tables',
    label: 'Private tables',
    format: 'int',
    value: (kpis) => kpis.private_tables_created,
    sub: (kpis) =>
      kpis.private_tables_created === 0 ? warningText('no private rooms created') : highlightNumbers`created in window`,
  },
  {
    testId: 'founder-kpi-eng-rewarded-coins',
    label: 'Rewarded coins',
    format: 'int',
    value: (kpis) => kpis.rewarded_coins_credited,
    sub: () => highlightNumbers`credited from rewarded ads`,
  },
]

/**
 * Mixes two kinds of tiles. Only planned ones have a `reason`, and only the others have `value`,
 * `format` and `sub`, so code that reads the list must tell them apart first.
 */
export const RETENTION_TILES: readonly (KpiTileSpec | RoadmapTileSpec)[] = [
  dayOneRetention('founder-kpi-ret-d1', 'low confidence', 'returned next day'),
  {
    testId: 'founder-kpi-ret-d7',
    label: 'D7 retention',
    reason: 'not calculated yet',
  },
  {
    testId: 'founder-kpi-ret-d30',
    label: 'D30 retention',
    reason: 'not calculated yet',
  },
]

/**
 * The default covers an unknown count. For 0 the result is an empty list, which adds nothing when
 * it is spread into the text of the revenue tile; 2 receipts add " · 2 uncovered".
 */
const uncoveredReceiptsText = (receipts = 0): TileSubtext =>
  receipts > 0 ? [{ kind: 'text', text: ' · ' }, ...warningText(`${int(receipts)} uncovered`)] : []

export const MONETIZATION_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-revenue',
    label: 'Gross revenue (list-price)',
    format: 'usd_cents',
    value: (kpis) => kpis.revenue_usd_cents_total,
    // The receipts without a known price are mentioned here because the total does not tell how
    // many there are. If the total itself is 0, the warning replaces the whole text, including
    // that hint.
    sub: (kpis) =>
      kpis.revenue_usd_cents_total === 0
        ? warningText('no real-user purchases in window')
        : [
            ...highlightNumbers`list-price · ${int(kpis.paying_users)} paying users`,
            ...uncoveredReceiptsText(kpis.revenue_unknown_sku_receipts),
          ],
  },
  {
    testId: 'founder-kpi-paying',
    label: 'Paying users',
    format: 'int',
    value: (kpis) => kpis.paying_users,
    sub: (kpis) =>
      kpis.paying_users === 0
        ? warningText('no paid IAPs yet')
        : highlightNumbers`${int(kpis.iap_successes)} verified receipts`,
  },
  {
    testId: 'founder-kpi-arpdau',
    label: 'Revenue per active user',
    format: 'usd_cents',
    // Undefined without active users, so the tile shows a dash and the text below gives the
    // reason.
    value: (kpis) => kpis.arpdau_usd_cents,
    sub: (kpis) =>
      kpis.dau_count === 0
        ? warningText('no active users')
        : highlightNumbers`gross ÷ ${int(kpis.dau_count)} active users`,
  },
  {
    testId: 'founder-kpi-mon-attempt-rate',
    label: 'IAP attempt rate',
    format: 'pct',
    value: (kpis) => kpis.iap_attempt_rate_pct,
    sub: (kpis) => highlightNumbers`${int(kpis.iap_attempts_ledger)} attempts`,
  },
  {
    testId: 'founder-kpi-mon-coin-balance',
    label: 'Coin balance',
    format: 'int',
    // Both totals are needed, because subtracting an undefined one would give NaN. The result may
    // be negative: 100 in and 1,300 out give -1,200.
    value: (kpis) =>
      kpis.coin_source_total === undefined || kpis.coin_sink_total === undefined
        ? undefined
        : kpis.coin_source_total - kpis.coin_sink_total,
    sub: (kpis) => highlightNumbers`${int(kpis.coin_source_total)} in · ${int(kpis.coin_sink_total)} out`,
  },
  {
    testId: 'founder-kpi-mon-receipts',
    label: 'Receipts',
    format: 'int',
    value: (kpis) => kpis.iap_successes,
    sub: () => highlightNumbers`verified successful IAPs`,
  },
]

function networkErrorsText(kpis: KnownKpis): TileSubtext {
  // Must come first. Without events `knownKpis` has removed the error rate, so the comparison with
  // 0 below would fail and the text would describe a measurement that did not take place.
  if (kpis.quality_events_count === 0) return warningText('no telemetry in window')
  return kpis.network_error_rate_pct === 0
    ? highlightNumbers`no reachability incidents`
    : highlightNumbers`lost connections + fetch errors ÷ devices`
}

export const QUALITY_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-quality-crash-free',
    label: 'Crash-free users',
    format: 'pct',
    // Undefined without telemetry events. The schema's default of 100 for a missing field
    // therefore does not appear as a perfect result when nothing was reported.
    value: (kpis) => kpis.crash_free_users_pct,
    sub: (kpis) =>
      kpis.quality_events_count === 0
        ? warningText('no telemetry in window')
        : highlightNumbers`${int(kpis.quality_devices_count)} devices · ${int(kpis.quality_events_count)} events`,
  },
  {
    testId: 'founder-kpi-quality-cold-start',
    label: 'Cold-start p95',
    format: 'int',
    value: (kpis) => kpis.cold_start_p95_ms,
    // Tests for undefined and not for 0, because `knownKpis` has already replaced a time of 0.
    sub: (kpis) =>
      kpis.cold_start_p95_ms === undefined
        ? warningText('no cold-starts yet')
        : highlightNumbers`milliseconds · tap-icon → first paint`,
  },
  {
    testId: 'founder-kpi-quality-network-error',
    label: 'Network errors / user',
    format: 'pct',
    value: (kpis) => kpis.network_error_rate_pct,
    sub: networkErrorsText,
  },
  {
    testId: 'founder-kpi-quality-events',
    label: 'Telemetry events',
    format: 'int',
    // This count is not hidden when it is 0, since the 0 itself explains why other quality tiles
    // show a dash.
    value: (kpis) => kpis.quality_events_count,
    sub: () => highlightNumbers`events ingested in window`,
  },
]

export const ACQUISITION_TILES: readonly KpiTileSpec[] = [
  {
    testId: 'founder-kpi-acq-signups',
    label: 'New signups',
    format: 'int',
    value: (kpis) => kpis.new_signups,
    sub: () => highlightNumbers`in this window`,
  },
  activation('founder-kpi-acq-activation'),
]
