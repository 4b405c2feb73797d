import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { type AdServeConfig, fetchAdServeConfig } from '../../store/ads/adServeConfig'
import { type ServeEdits, withEdits } from './serveEdits'

/**
 * Applies an operator's edits to the backend's current configuration instead of the one loaded by the page, because
 * another operator may have stopped a placement since.
 */
export async function saveServeConfig(
  edits: ServeEdits,
  client?: ProcedureClient,
): Promise<ProcedureResult<AdServeConfig>> {
  const latest = await fetchAdServeConfig({ client })
  if (!latest.ok) return latest
  const next = withEdits(latest.value, edits)
  const args = {
    p_kill_switch_global: next.isGlobalKill,
    p_kill_switch_per_placement: next.killed,
    p_holdout_percent: next.holdoutPercent,
    p_operator_notes: next.note || null,
    p_change_reason: 'operator surface apply',
  }
  const saved = await callProcedure('set_ad_serve_config_authd_v1', args, v.unknown(), { client, answer: 'whole' })
  if (!saved.ok) return saved
  return {
    ok: true,
    value: {
      ...latest.value,
      kill_switch_global: next.isGlobalKill,
      kill_switch_per_placement: { ...latest.value.kill_switch_per_placement, ...next.killed },
      holdout_percent: next.holdoutPercent,
      operator_notes: next.note || null,
    },
  }
}
