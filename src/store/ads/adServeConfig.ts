import * as v from 'valibot'
import { callProcedure, needsSignIn, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

const booleanField = v.fallback(v.boolean(), false)

export const adServeConfigSchema = v.object({
  kill_switch_global: booleanField,
  kill_switch_per_placement: v.fallback(v.record(v.string(), booleanField), {}),
  holdout_percent: v.fallback(v.number(), 0),
  /** True if the player belongs to the holdout group, which sees no ads. */
  in_holdout: booleanField,
  /** Visible only to operators. */
  operator_notes: v.fallback(v.nullable(v.string()), null),
  updated_at: v.fallback(v.string(), ''),
})

/** The ad settings made by the operators. */
export type AdServeConfig = v.InferOutput<typeof adServeConfigSchema>

export const fetchAdServeConfig = (
  options: { client?: ProcedureClient; timeoutMs?: number } = {},
): Promise<ProcedureResult<AdServeConfig>> => callProcedure('get_ad_serve_config_v1', {}, adServeConfigSchema, options)

/** Timeout of the request before a rewarded ad. It is short, because the player is waiting for the ad. */
const TIMEOUT_MS = 4000

/**
 * Returns whether the server currently allows rewarded ads, so that players do not watch an ad without earning coins.
 * Returns true if the request fails, because the server checks again before it pays.
 */
export async function mayServeRewardedAd(placementId = 'store'): Promise<boolean> {
  const result = await fetchAdServeConfig({ timeoutMs: TIMEOUT_MS })
  if (!result.ok) return true
  const { kill_switch_global, kill_switch_per_placement, in_holdout } = result.value
  return !kill_switch_global && !in_holdout && !kill_switch_per_placement[placementId]
}

/** Short timeout, because the ad must appear while the player is reading the match summary. */
const INTERSTITIAL_TIMEOUT_MS = 3000

/**
 * Returns whether the server currently allows full-screen ads. Returns false if the request fails, because there is no
 * later check.
 */
export async function mayServeInterstitial(): Promise<boolean> {
  const timeoutMs = INTERSTITIAL_TIMEOUT_MS
  const result = await fetchAdServeConfig({ timeoutMs })
  if (result.ok) return !result.value.kill_switch_global && !result.value.in_holdout
  if (!needsSignIn(result.reason)) return false
  // Guests can only read whether all ads are turned off.
  const guestResult = await callProcedure('guest_ads_on_v1', {}, v.boolean(), { timeoutMs, resultShape: 'whole' })
  return guestResult.ok && guestResult.value
}
