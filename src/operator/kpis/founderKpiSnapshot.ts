import * as v from 'valibot'
import { isRecord } from '../../shell/backend/backend'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

export const KPI_WINDOWS_DAYS = [1, 7, 30, 90] as const
export type KpiWindowDays = (typeof KPI_WINDOWS_DAYS)[number]

const figure = v.pipe(v.number(), v.finite())
/** Older versions of the backend omit some fields. */
const maybe = <T>(schema: v.GenericSchema<T>) => v.fallback(v.nullish(schema), undefined)
const orElse = (missing: number) => v.fallback(figure, missing)
const atLeastZero = v.pipe(
  orElse(0),
  v.transform((value) => Math.max(0, value)),
)
const between = (missing: number, most: number) =>
  v.pipe(
    orElse(missing),
    v.transform((value) => Math.min(most, Math.max(0, value))),
  )
const filledText = v.fallback(v.nullable(v.pipe(v.string(), v.minLength(1))), null)
const isMap = (sent: unknown): sent is Record<string, unknown> => isRecord(sent) && !Array.isArray(sent)
const isCents = (entry: [string, unknown]): entry is [string, number] => typeof entry[1] === 'number' && entry[1] >= 0
const centsByProduct = (sent: Record<string, unknown>) => Object.fromEntries(Object.entries(sent).filter(isCents))

const snapshotSchema = v.pipe(
  v.object({
    window_days: figure,
    window_start: v.string(),
    window_end: v.string(),
    dau_count: figure,
    new_signups: figure,
    matches_completed: figure,
    matches_per_dau: figure,
    iap_attempts_ledger: figure,
    iap_successes: figure,
    ad_grants: figure,
    private_tables_created: figure,
    signin_conversion_pct: figure,
    iap_attempt_rate_pct: figure,
    d1_retention_pct: figure,
    d1_retention_cohort_size: figure,
    d1_retention_retained: figure,
    generated_at: v.string(),

    aggregator_version: v.fallback(v.picklist(['v5', 'v4', 'v3', 'v2', 'v1']), 'v1'),
    iap_grants: maybe(figure),
    paying_users: orElse(0),
    signups_who_became_active: maybe(figure),
    d1_retention_low_confidence: maybe(v.boolean()),
    top_pack_product_id: filledText,
    top_pack_count: orElse(0),
    rewarded_coins_credited: orElse(0),
    ads_per_dau: maybe(figure),
    coin_source_total: orElse(0),
    coin_sink_total: orElse(0),
    revenue_usd_cents_total: atLeastZero,
    revenue_usd_cents_top_pack: atLeastZero,
    revenue_unknown_sku_receipts: atLeastZero,
    revenue_known_coverage_pct: between(100, 100),
    arpdau_usd_cents: atLeastZero,
    revenue_by_product: v.nullish(v.unknown(), {}),
    quality_telemetry_active: v.fallback(v.boolean(), false),
    quality_events_count: atLeastZero,
    crash_free_users_pct: between(100, 100),
    cold_start_p95_ms: atLeastZero,
    network_error_rate_pct: between(0, 100_000),
    top_crash_signature: filledText,
    top_crash_count: atLeastZero,
  }),
  v.transform(({ revenue_by_product: revenue, ...figures }) => ({
    ...figures,
    revenue_by_product: isMap(revenue) ? centsByProduct(revenue) : {},
    // Some servers encode an empty object as an empty array.
    ...(!isMap(revenue) && String(revenue) && { unreadable: 'revenue_by_product' }),
    iap_grants: figures.iap_grants ?? figures.iap_attempts_ledger,
    signups_who_became_active: figures.signups_who_became_active ?? figures.new_signups,
    d1_retention_low_confidence: figures.d1_retention_low_confidence ?? figures.d1_retention_cohort_size < 10,
    ads_per_dau:
      figures.ads_per_dau ??
      (figures.dau_count > 0 ? Math.round((100 * figures.ad_grants) / figures.dau_count) / 100 : 0),
  })),
)

/** Key performance indicators for one time window. Amounts of money are in US cents at list price. */
export type FounderKpiSnapshot = v.InferOutput<typeof snapshotSchema>

export const fetchFounderKpiSummary = (
  days: KpiWindowDays,
  client?: ProcedureClient,
): Promise<ProcedureResult<FounderKpiSnapshot>> =>
  callProcedure('founder_kpi_summary_v1', { p_window_days: days }, snapshotSchema, { client, answer: 'whole' })
