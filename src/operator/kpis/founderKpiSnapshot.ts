/*
 * Requests the key figures for a time window from the backend and turns the raw answer into a
 * snapshot that the other modules can read without further checks. The schema first validates or
 * replaces each field, then a transformation fills the gaps that depend on other fields. The
 * snapshot type is inferred from the schema's output, so a change to the schema also changes what
 * the consumers see.
 */
import * as v from 'valibot'
import { isRecord } from '../../shell/backend/backend'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

export const KPI_WINDOWS_DAYS = [1, 7, 30, 90] as const
export type KpiWindowDays = (typeof KPI_WINDOWS_DAYS)[number]

const finiteNumber = v.pipe(v.number(), v.finite())
/** Also accepts a missing field, because older versions of the backend omit some fields. */
const optionalNumber = <T>(schema: v.GenericSchema<T>) => v.fallback(v.nullish(schema), undefined)
/**
 * Replaces a missing, non-numeric or infinite value with the default instead of rejecting the
 * snapshot.
 */
const numberOr = (defaultValue: number) => v.fallback(finiteNumber, defaultValue)
const nonNegativeNumber = v.pipe(
  numberOr(0),
  v.transform((value) => Math.max(0, value)),
)
/**
 * Keeps the value between 0 and the maximum: with a maximum of 100, 140 becomes 100. The default
 * only replaces values that are not finite numbers.
 */
const cappedNumber = (defaultValue: number, maximum: number) =>
  v.pipe(
    numberOr(defaultValue),
    v.transform((value) => Math.min(maximum, Math.max(0, value))),
  )
/**
 * An empty text fails the minimum length and becomes null, so consumers have a single case for "no
 * text".
 */
const nonEmptyText = v.fallback(v.nullable(v.pipe(v.string(), v.minLength(1))), null)
/**
 * An array is an object in JavaScript too, so it is excluded explicitly; [100, 2] must not become
 * amounts for products "0" and "1".
 */
const isPlainObject = (received: unknown): received is Record<string, unknown> =>
  isRecord(received) && !Array.isArray(received)
/**
 * NaN fails the comparison too. A bad entry is dropped on its own, and the other products keep
 * their amounts.
 */
const isCents = (entry: [string, unknown]): entry is [string, number] => typeof entry[1] === 'number' && entry[1] >= 0
const centsByProduct = (received: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(received).filter(isCents))

/**
 * The fields up to `generated_at` are required: a single one with a wrong type, such as '12' for a
 * number, rejects the whole snapshot. The later ones tolerate bad input. The transformation must
 * come last because it derives values from validated ones: 5 ad grants for 3 active users give
 * 1.67 ads per user, and 0 users give 0 instead of a division by zero.
 */
const snapshotSchema = v.pipe(
  v.object({
    window_days: finiteNumber,
    window_start: v.string(),
    window_end: v.string(),
    dau_count: finiteNumber,
    new_signups: finiteNumber,
    matches_completed: finiteNumber,
    matches_per_dau: finiteNumber,
    iap_attempts_ledger: finiteNumber,
    iap_successes: finiteNumber,
    ad_grants: finiteNumber,
    private_tables_created: finiteNumber,
    signin_conversion_pct: finiteNumber,
    iap_attempt_rate_pct: finiteNumber,
    d1_retention_pct: finiteNumber,
    d1_retention_cohort_size: finiteNumber,
    d1_retention_retained: finiteNumber,
    generated_at: v.string(),

    aggregator_version: v.fallback(v.picklist(['v5', 'v4', 'v3', 'v2', 'v1']), 'v1'),
    iap_grants: optionalNumber(finiteNumber),
    paying_users: numberOr(0),
    signups_who_became_active: optionalNumber(finiteNumber),
    d1_retention_low_confidence: optionalNumber(v.boolean()),
    top_pack_product_id: nonEmptyText,
    top_pack_count: numberOr(0),
    rewarded_coins_credited: numberOr(0),
    ads_per_dau: optionalNumber(finiteNumber),
    coin_source_total: numberOr(0),
    coin_sink_total: numberOr(0),
    revenue_usd_cents_total: nonNegativeNumber,
    revenue_usd_cents_top_pack: nonNegativeNumber,
    revenue_unknown_sku_receipts: nonNegativeNumber,
    revenue_known_coverage_pct: cappedNumber(100, 100),
    arpdau_usd_cents: nonNegativeNumber,
    revenue_by_product: v.nullish(v.unknown(), {}),
    quality_telemetry_active: v.fallback(v.boolean(), false),
    quality_events_count: nonNegativeNumber,
    quality_devices_count: nonNegativeNumber,
    crash_free_users_pct: cappedNumber(100, 100),
    cold_start_p95_ms: nonNegativeNumber,
    network_error_rate_pct: cappedNumber(0, 100_000),
    top_crash_signature: nonEmptyText,
    top_crash_count: nonNegativeNumber,
  }),
  v.transform(({ revenue_by_product: revenue, ...values }) => ({
    ...values,
    revenue_by_product: isPlainObject(revenue) ? centsByProduct(revenue) : {},
    // Some servers send an empty array instead of an empty object. It counts as valid, because `String([])` is empty.
    ...(!isPlainObject(revenue) && String(revenue) && { unreadable: 'revenue_by_product' }),
    iap_grants: values.iap_grants ?? values.iap_attempts_ledger,
    signups_who_became_active: values.signups_who_became_active ?? values.new_signups,
    d1_retention_low_confidence: values.d1_retention_low_confidence ?? values.d1_retention_cohort_size < 10,
    ads_per_dau:
      values.ads_per_dau ?? (values.dau_count > 0 ? Math.round((100 * values.ad_grants) / values.dau_count) / 100 : 0),
  })),
)

/** Key performance indicators for one time window. Amounts of money are in US cents at list price. */
export type FounderKpiSnapshot = v.InferOutput<typeof snapshotSchema>

export const fetchFounderKpiSummary = (
  days: KpiWindowDays,
  client?: ProcedureClient,
): Promise<ProcedureResult<FounderKpiSnapshot>> =>
  callProcedure('founder_kpi_summary_v1', { p_window_days: days }, snapshotSchema, { client, resultShape: 'whole' })
