import * as v from 'valibot'
import { callProcedure, needsSignIn, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

const isTrue = v.fallback(v.boolean(), false)

const configSchema = v.object({
  kill_switch_global: isTrue,
  kill_switch_per_placement: v.fallback(v.record(v.string(), isTrue), {}),
  holdout_percent: v.fallback(v.number(), 0),
  /** The player belongs to the share of users who see no ads. */
  in_holdout: isTrue,
  /** For operators only. */
  operator_notes: v.fallback(v.nullable(v.string()), null),
  updated_at: v.fallback(v.string(), ''),
})

/** What the operators let run. */
export type AdServeConfig = v.InferOutput<typeof configSchema>

export const fetchAdServeConfig = (
  options: { client?: ProcedureClient; patienceMs?: number } = {},
): Promise<ProcedureResult<AdServeConfig>> => callProcedure('get_ad_serve_config_v1', {}, configSchema, options)

/** A player who has tapped waits no longer than this for the operators' word. */
const PATIENCE_MS = 4000

/**
 * Whether a rewarded ad may run now; nobody should watch one that will not be paid. The store's own ad has no placement.
 * Without an answer it may: the server decides again before it pays.
 */
export async function mayServeRewardedAd(placementId = 'store'): Promise<boolean> {
  const answer = await fetchAdServeConfig({ patienceMs: PATIENCE_MS })
  if (!answer.ok) return true
  const { kill_switch_global, kill_switch_per_placement, in_holdout } = answer.value
  return !kill_switch_global && !in_holdout && !kill_switch_per_placement[placementId]
}

/** Nobody waits for a full-screen ad, and the summary of the match is being read. */
const INTERSTITIAL_PATIENCE_MS = 3000

/** Whether a full-screen ad may run now. Only the operators' clear word lets it: nobody decides again after this. */
export async function mayServeInterstitial(): Promise<boolean> {
  const patienceMs = INTERSTITIAL_PATIENCE_MS
  const answer = await fetchAdServeConfig({ patienceMs })
  if (answer.ok) return !answer.value.kill_switch_global && !answer.value.in_holdout
  if (!needsSignIn(answer.reason)) return false
  // Guests learn no more than whether all ads are stopped.
  const forGuests = await callProcedure('guest_ads_on_v1', {}, v.boolean(), { patienceMs, answer: 'whole' })
  return forGuests.ok && forGuests.value
}
