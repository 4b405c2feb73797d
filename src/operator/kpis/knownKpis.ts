import type { FounderKpiSnapshot } from './founderKpiSnapshot'

export type KnownKpis = Partial<FounderKpiSnapshot>

/**
 * Returns the key figures, but `undefined` for those that are based on too little data. The backend sends a misleading
 * number for them, such as 0 or 100. Returns an empty object before the first response.
 */
export function knownKpis(snapshot: FounderKpiSnapshot | undefined): KnownKpis {
  if (!snapshot) return {}
  const hasPlayers = snapshot.dau_count > 0
  const hasReports = snapshot.quality_events_count > 0
  const ifKnown = (isKnown: boolean, value: number) => (isKnown ? value : undefined)
  return {
    ...snapshot,
    signin_conversion_pct: ifKnown(snapshot.new_signups > 0, snapshot.signin_conversion_pct),
    d1_retention_pct: ifKnown(!snapshot.d1_retention_low_confidence, snapshot.d1_retention_pct),
    matches_per_dau: ifKnown(hasPlayers, snapshot.matches_per_dau),
    ads_per_dau: ifKnown(hasPlayers, snapshot.ads_per_dau),
    arpdau_usd_cents: ifKnown(hasPlayers, snapshot.arpdau_usd_cents),
    iap_attempt_rate_pct: ifKnown(hasPlayers, snapshot.iap_attempt_rate_pct),
    network_error_rate_pct: ifKnown(hasReports, snapshot.network_error_rate_pct),
    crash_free_users_pct: ifKnown(hasReports, snapshot.crash_free_users_pct),
    top_crash_count: ifKnown(hasReports, snapshot.top_crash_count),
    cold_start_p95_ms: ifKnown(snapshot.cold_start_p95_ms > 0, snapshot.cold_start_p95_ms),
  }
}
