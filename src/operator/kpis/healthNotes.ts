import type { FounderKpiSnapshot } from './founderKpiSnapshot'
import { formatKpiInt, productName } from './kpiFormats'

type HealthNote = { id: string; kind: 'ok' | 'warn'; text: string }

type Rule = {
  id: string
  kind: (k: FounderKpiSnapshot) => HealthNote['kind']
  applies: (k: FounderKpiSnapshot) => boolean
  text: (k: FounderKpiSnapshot) => string
}

const ok = () => 'ok' as const
const warn = () => 'warn' as const
const coinNet = (k: FounderKpiSnapshot) => k.coin_source_total - k.coin_sink_total

const RULES: readonly Rule[] = [
  {
    id: 'd1-low-confidence',
    kind: warn,
    applies: (k) => k.d1_retention_low_confidence,
    text: (k) => `D1 cohort n=${k.d1_retention_cohort_size} — directional only`,
  },
  {
    id: 'no-paying-users',
    kind: warn,
    applies: (k) => k.paying_users === 0 && (k.new_signups > 0 || k.dau_count > 0),
    text: () => 'No paying users this window',
  },
  {
    id: 'no-private-tables',
    kind: warn,
    applies: (k) => k.private_tables_created === 0,
    text: () => 'No private tables created this window',
  },
  {
    id: 'v1-aggregator',
    kind: warn,
    applies: (k) => k.aggregator_version === 'v1',
    text: () => 'Server on v1 aggregator — apply v2 / v3 migrations',
  },
  {
    id: 'v2-aggregator',
    kind: warn,
    applies: (k) => k.aggregator_version === 'v2',
    text: () => 'Server on v2 aggregator — apply v3 migration for top-pack / coin-flow',
  },
  {
    id: 'top-pack',
    kind: ok,
    applies: (k) => k.top_pack_product_id !== null && k.top_pack_count > 0,
    text: (k) => `Top pack: ${productName(k.top_pack_product_id ?? '')} (${k.top_pack_count} buys)`,
  },
  {
    id: 'coin-economy-net',
    kind: (k) => (coinNet(k) >= 0 ? 'ok' : 'warn'),
    applies: (k) => k.coin_source_total > 0 || k.coin_sink_total > 0,
    text: (k) => `Coin economy net ${coinNet(k) >= 0 ? '+' : ''}${formatKpiInt(coinNet(k))}`,
  },
]

/** Returns the most important notes for an operator, by priority. */
export function buildHealthNotes(snapshot: FounderKpiSnapshot | undefined): HealthNote[] {
  if (!snapshot) return []
  const notes = RULES.filter(({ applies }) => applies(snapshot)).map(({ id, kind, text }) => ({
    id,
    kind: kind(snapshot),
    text: text(snapshot),
  }))
  const isHealthy = notes.length === 0 && snapshot.dau_count > 0 && snapshot.matches_completed > 0
  return isHealthy ? [{ id: 'healthy', kind: 'ok', text: 'All primary signals healthy' }] : notes
}
