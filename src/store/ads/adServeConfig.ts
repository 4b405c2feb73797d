import * as v from 'valibot'
import { callProcedure, needsSignIn, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

const isTrue = v.fallback(v.boolean(), false)

const configSchema = v.object({
  kill_switch_global: isTrue,
  kill_switch_per_placement: v.fallback(v.record(v.string(), isTrue), {}),
  holdout_percent: v.fallback(v.number(), 0),
  /** True if the player belongs to the holdout group, which sees no ads. */
  in_holdout: isTrue,
  /** Visible only to operators. */
  operator_notes: v.fallback(v.nullable(v.string()), null),
  updated_at: v.fallback(v.string(), ''),
})

/** The ad settings made by the operators. */
export type AdServeConfig = v.InferOutput<typeof configSchema>

export const fetchAdServeConfig = (
  options: { client?: ProcedureClient; patienceMs?: number } = {},
): Promise<ProcedureResult<AdServeConfig>> => callProcedure('get_ad_serve_config_v1', {}, configSchema, options)

/** Timeout of the request, because the player waits for the ad after a click. */
const PATIENCE_MS = 4000

/**
 * Returns whether a rewarded ad may be shown now. Without this check, players could watch ads that are not paid. The
 * store's own ad has no placement. Returns true if the request fails, because the server checks again before it pays.
 */
export async function mayServeRewardedAd(placementId = 'store'): Promise<boolean> {
  const answer = await fetchAdServeConfig({ patienceMs: PATIENCE_MS })
  if (!answer.ok) return true
  const { kill_switch_global, kill_switch_per_placement, in_holdout } = answer.value
  return !kill_switch_global && !in_holdout && !kill_switch_per_placement[placementId]
}

/** Short timeout, because the ad must appear while the player is reading the match summary. */
const INTERSTITIAL_PATIENCE_MS = 3000

/**
 * Returns whether a full-screen ad may be shown now. Returns false if the request fails, because there is no later
 * check.
 */
export async function mayServeInterstitial(): Promise<boolean> {
  const patienceMs = INTERSTITIAL_PATIENCE_MS
  const answer = await fetchAdServeConfig({ patienceMs })
  if (answer.ok) return !answer.value.kill_switch_global && !answer.value.in_holdout
  if (!needsSignIn(answer.reason)) return false
  // Guests can only read whether all ads are turned off.
  const forGuests = await callProcedure('guest_ads_on_v1', {}, v.boolean(), { patienceMs, answer: 'whole' })
  return forGuests.ok && forGuests.value
}
