import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { type AdServeConfig, fetchAdServeConfig } from '../../store/ads/adServeConfig'
import { applyEdits, type ServeEdits } from './serveEdits'

/**
 * Saves an operator's edits. They are applied to the backend's current configuration instead of the one loaded by the
 * page, because another operator may have stopped an ad placement since.
 */
export async function saveServeConfig(
  edits: ServeEdits,
  client?: ProcedureClient,
): Promise<ProcedureResult<AdServeConfig>> {
  const currentConfig = await fetchAdServeConfig({ client })
  if (!currentConfig.ok) return currentConfig
  const newConfig = applyEdits(currentConfig.value, edits)
  const args = {
    p_kill_switch_global: newConfig.isGlobalKill,
    p_kill_switch_per_placement: newConfig.killed,
    p_holdout_percent: newConfig.holdoutPercent,
    p_operator_notes: newConfig.note || null,
    p_change_reason: 'operator surface apply',
  }
  const saved = await callProcedure('set_ad_serve_config_authd_v1', args, v.unknown(), { client, resultShape: 'whole' })
  if (!saved.ok) return saved
  return {
    ok: true,
    value: {
      ...currentConfig.value,
      kill_switch_global: newConfig.isGlobalKill,
      kill_switch_per_placement: { ...currentConfig.value.kill_switch_per_placement, ...newConfig.killed },
      holdout_percent: newConfig.holdoutPercent,
      operator_notes: newConfig.note || null,
    },
  }
}
