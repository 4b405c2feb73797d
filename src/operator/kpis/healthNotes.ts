/*
 * Turns a snapshot into short notes for an operator. Each rule in the table decides whether it
 * applies and then supplies the note's kind and text. The order of the table is the order of the
 * result, so moving a rule changes its priority. If no rule applies, a single note can report good
 * health.
 */
import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { formatKpiInt, productName } from './kpiFormats'

type HealthNote = { id: string; kind: 'ok' | 'warn'; text: string }

/**
 * `kind` and `text` are called only after `applies` has returned true, so they may rely on its
 * condition.
 */
type Rule = {
  id: string
  kind: (kpis: FounderKpiSnapshot) => HealthNote['kind']
  applies: (kpis: FounderKpiSnapshot) => boolean
  text: (kpis: FounderKpiSnapshot) => string
}

const ok = () => 'ok' as const
const warn = () => 'warn' as const
const netCoins = (kpis: FounderKpiSnapshot) => kpis.coin_source_total - kpis.coin_sink_total

const NOTE_RULES: readonly Rule[] = [
  {
    id: 'd1-low-confidence',
    kind: warn,
    applies: (kpis) => kpis.d1_retention_low_confidence,
    text: (kpis) => `D1 cohort n=${kpis.d1_retention_cohort_size} — directional only`,
  },
  {
    id: 'no-paying-users',
    kind: warn,
    // Requires some activity, so that an empty window does not produce this warning.
    applies: (kpis) => kpis.paying_users === 0 && (kpis.new_signups > 0 || kpis.dau_count > 0),
    text: () => 'No paying users this window',
  },
  {
    id: 'no-private-tables',
    kind: warn,
    applies: (kpis) => kpis.private_tables_created === 0,
    text: () => 'No private tables created this window',
  },
  {
    id: 'v1-aggregator',
    kind: warn,
    applies: (kpis) => kpis.aggregator_version === 'v1',
    text: () => 'Server on v1 aggregator — apply v2 / v3 migrations',
  },
  {
    id: 'v2-aggregator',
    kind: warn,
    applies: (kpis) => kpis.aggregator_version === 'v2',
    text: () => 'Server on v2 aggregator — apply v3 migration for top-pack / coin-flow',
  },
  {
    id: 'top-pack',
    kind: ok,
    applies: (kpis) => kpis.top_pack_product_id !== null && kpis.top_pack_count > 0,
    // `applies` has already excluded null; the fallback only satisfies the type checker.
    text: (kpis) => `Top pack: ${productName(kpis.top_pack_product_id ?? '')} (${kpis.top_pack_count} buys)`,
  },
  {
    id: 'coin-economy-net',
    // A balance of 0 counts as ok and is shown as "+0". A negative number brings its own sign: 100
    // granted and 1,300 spent give -1,200.
    kind: (kpis) => (netCoins(kpis) >= 0 ? 'ok' : 'warn'),
    applies: (kpis) => kpis.coin_source_total > 0 || kpis.coin_sink_total > 0,
    text: (kpis) => `Coin economy net ${netCoins(kpis) >= 0 ? '+' : ''}${formatKpiInt(netCoins(kpis))}`,
  },
]

/** Returns the most important notes for an operator, by priority. */
export function buildHealthNotes(snapshot: FounderKpiSnapshot | undefined): HealthNote[] {
  if (!snapshot) return []
  const notes = NOTE_RULES.filter(({ applies }) => applies(snapshot)).map(({ id, kind, text }) => ({
    id,
    kind: kind(snapshot),
    text: text(snapshot),
  }))
  // Even a note of kind ok, such as the top pack, suppresses the healthy note. Without players or
  // matches the list stays empty, because nothing has been measured that could be called healthy.
  const isHealthy = notes.length === 0 && snapshot.dau_count > 0 && snapshot.matches_completed > 0
  return isHealthy ? [{ id: 'healthy', kind: 'ok', text: 'All primary signals healthy' }] : notes
}
