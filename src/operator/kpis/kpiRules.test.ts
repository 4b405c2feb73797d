/*
 * Tests the rules for the key figures, from reading the backend's answer to the texts and curves
 * derived from it. Most tests start from a minimal valid answer, change a few fields and send it
 * through the real fetch function with a fake client. The derived functions therefore receive
 * snapshots with the same defaults and limits as in the app.
 */
import { expect, test } from 'vitest'
import { acquisitionSteps } from './acquisitionSteps'
import { type FounderKpiSnapshot, fetchFounderKpiSummary } from './founderKpiSnapshot'
import { buildHealthNotes } from './healthNotes'
import { formatKpiInt, formatUsdCents, topPackLabel } from './kpiFormats'
import { readKpiTabFromHash, tabAfterKey } from './kpiTabs'
import { retentionCurve } from './retentionCurve'
import { buildSparklineSeries } from './sparkline'

/** The fields that the first version of the backend sends. */
const REQUIRED = {
  window_days: 7,
  window_start: '',
  window_end: '',
  generated_at: '',
  dau_count: 3,
  new_signups: 2,
  matches_completed: 5,
  matches_per_dau: 1.67,
  iap_attempts_ledger: 4,
  iap_successes: 0,
  ad_grants: 5,
  private_tables_created: 1,
  signin_conversion_pct: 50,
  iap_attempt_rate_pct: 0,
  d1_retention_pct: 40,
  d1_retention_cohort_size: 10,
  d1_retention_retained: 4,
}

/**
 * Only the remote call is replaced. The data and error pass through the real procedure code and
 * schema.
 */
const fetchSummaryFrom = (data: unknown, error: unknown = null) =>
  fetchFounderKpiSummary(7, { rpc: async () => ({ data, error }) })

/**
 * Throws the reason if the answer is rejected, so a bad fixture fails with a clear message and not
 * later in an unrelated assertion.
 */
async function snapshotWith(changes: object): Promise<FounderKpiSnapshot> {
  const result = await fetchSummaryFrom({ ...REQUIRED, ...changes })
  if (!result.ok) throw new Error(result.reason)
  return result.value
}

// Each row lists the fields sent and the part of the snapshot expected from them. A cohort of 9 is
// below the limit of 10 and has low confidence, but an explicit `false` from the backend wins even
// for a cohort of 3. In `revenue_by_product`, the negative amount and the text are dropped and
// only `a` remains.
test.each([
  [{}, { aggregator_version: 'v1', ads_per_dau: 1.67, iap_grants: 4, signups_who_became_active: 2 }],
  [{ dau_count: 0 }, { ads_per_dau: 0 }],
  [{ d1_retention_cohort_size: 9 }, { d1_retention_low_confidence: true }],
  [{ d1_retention_cohort_size: 3, d1_retention_low_confidence: false }, { d1_retention_low_confidence: false }],
  [{ aggregator_version: 'V5' }, { aggregator_version: 'v1' }],
  [
    { revenue_known_coverage_pct: 140, revenue_usd_cents_total: -500 },
    { revenue_known_coverage_pct: 100, revenue_usd_cents_total: 0 },
  ],
  [
    { network_error_rate_pct: 250000, top_pack_product_id: '' },
    { network_error_rate_pct: 100000, top_pack_product_id: null },
  ],
  [
    { revenue_by_product: { a: 100, b: -1, c: '7' }, coin_sink_total: '9' },
    { revenue_by_product: { a: 100 }, coin_sink_total: 0 },
  ],
  [{ revenue_by_product: [100, 2] }, { revenue_by_product: {}, unreadable: 'revenue_by_product' }],
  [{ revenue_by_product: [] }, { revenue_by_product: {} }],
])('accepts incomplete or malformed fields of older backends: %j', async (sent, read) => {
  expect(await snapshotWith(sent)).toMatchObject(read)
})

// The first two rows fail because of the data: a required number sent as text, and a snapshot
// wrapped in an array. The other two check that the error code decides between "forbidden" and
// "refused".
test.each([
  [{ ...REQUIRED, dau_count: '12' }, null, 'unreadable'],
  [[REQUIRED], null, 'unreadable'],
  [null, { code: '42501', message: 'not allowed' }, 'forbidden'],
  [null, { code: 'XX000', message: 'broken' }, 'refused'],
])('rejects an invalid snapshot: %j %j', async (data, error, reason) => {
  expect(await fetchSummaryFrom(data, error)).toMatchObject({ ok: false, reason })
})

test('numbers are rounded and grouped, and amounts below a dollar are not shown as zero', () => {
  // `Math.round` rounds halves up, towards positive infinity, so 2.5 gives 3 but -2.5 gives -2.
  // -0.3 rounds to -0, which must not appear as "-0".
  expect([2.5, -2.5, -0.3, -1234, Number.NaN, undefined].map(formatKpiInt)).toEqual([
    '3',
    '-2',
    '0',
    '-1,234',
    '—',
    '—',
  ])
  expect([0, 99, 100, 123456, -5, null].map(formatUsdCents)).toEqual([
    '$0.00',
    '<$1',
    '$1.00',
    '$1,234.56',
    '$0.00',
    '—',
  ])
})

test('the best-selling pack has a short name', async () => {
  const pack = { top_pack_count: 3, revenue_usd_cents_top_pack: 49900 }
  const label = async (id: string, more = {}) =>
    topPackLabel(await snapshotWith({ ...pack, top_pack_product_id: id, ...more }))
  // Without its version the first name has exactly 14 characters and stays whole. The second has
  // 15, so it is cut to 13 plus an ellipsis, and its revenue of 0 is left out.
  expect(await label('coins_treasury_v1')).toBe('coins_treasury · 3 · $499.00')
  expect(await label('coins_treasury1', { revenue_usd_cents_top_pack: 0 })).toBe('coins_treasur… · 3')
})

test('the sparkline ends at the value, and is flat for zero', () => {
  const line = buildSparklineSeries(17)
  // 17 gives a seed of 0, so the first point is 17 × (0.55 + 0.04) = 10.03. The last point is the
  // value itself, without variation.
  expect([line.length, line[0]?.toFixed(2), line.at(-1)]).toEqual([14, '10.03', 17])
  expect(buildSparklineSeries(-150)).toEqual(Array(14).fill(0))
})

/**
 * Values that trigger no rule when combined with the required fields. Each one matters: by default
 * the version is v1 and there are no paying users, and both lead to a warning.
 */
const CALM = { aggregator_version: 'v5', paying_users: 1, d1_retention_low_confidence: false }
test.each<[object, string[]]>([
  [CALM, ['ok All primary signals healthy']],
  [{ ...CALM, dau_count: 0 }, []],
  [{ ...CALM, coin_source_total: 100, coin_sink_total: 1300 }, ['warn Coin economy net -1,200']],
  [{ ...CALM, coin_source_total: 100, coin_sink_total: 100 }, ['ok Coin economy net +0']],
  [
    { private_tables_created: 0, d1_retention_cohort_size: 4 },
    [
      'warn D1 cohort n=4 — directional only',
      'warn No paying users this window',
      'warn No private tables created this window',
      'warn Server on v1 aggregator — apply v2 / v3 migrations',
    ],
  ],
])('%j gives a health note', async (values, notes) => {
  expect(buildHealthNotes(await snapshotWith(values)).map(({ kind, text }) => `${kind} ${text}`)).toEqual(notes)
})

test('the retention curve uses real data only for a large enough cohort', async () => {
  // Rounds to one decimal, so that floating-point noise does not break the comparison.
  const places = (snapshot: FounderKpiSnapshot) =>
    retentionCurve(snapshot).laterPoints.map(({ percent }) => Math.round(percent * 10) / 10)
  expect(places(await snapshotWith({}))).toEqual([22, 16.8, 12])
  // 3% × 0.55 is 1.65, and the later shares are smaller still, so all three points are raised to
  // the minimum of 2.
  expect(places(await snapshotWith({ d1_retention_pct: 3 }))).toEqual([2, 2, 2])
  expect(retentionCurve(await snapshotWith({ d1_retention_cohort_size: 4 })).isReal).toBe(false)
})

test('without sign-ups the percentages are unknown', async () => {
  const percents = async (changes: object) =>
    acquisitionSteps(await snapshotWith(changes)).map(({ percent }) => percent)
  // The activated step has no field of its own here and falls back to the 2 sign-ups, hence the
  // second 100. The first step has no value at all, while the last has a known 0.
  expect(await percents({})).toEqual([undefined, 100, 100, 250, 0])
  expect(await percents({ new_signups: 0 })).toEqual(Array(5).fill(undefined))
})

test('arrow keys wrap around the tabs, and an unknown hash opens the first tab', () => {
  expect(['ArrowRight', 'End', 'Home', 'x'].map((key) => tabAfterKey('acquisition', key))).toEqual([
    'overview',
    'acquisition',
    'overview',
    undefined,
  ])
  // From the first tab, the left arrow has to reach the last one. The hash is compared
  // case-sensitively, so "#Retention" counts as unknown.
  expect(tabAfterKey('overview', 'ArrowLeft')).toBe('acquisition')
  expect(['#retention', '#Retention', ''].map(readKpiTabFromHash)).toEqual(['retention', 'overview', 'overview'])
})
