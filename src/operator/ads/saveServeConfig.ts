import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { type AdServeConfig, adServeConfigSchema, fetchAdServeConfig } from '../../store/ads/adServeConfig'
import type { ServeEdits } from './serveEdits'

/**
 * Saves an operator's edits, and returns the new configuration. The backend keeps all values that are not sent, because
 * another operator may stop the ads at the same moment. Only the note is always sent, since a missing one deletes it.
 */
export async function saveServeConfig(
  edits: ServeEdits,
  client?: ProcedureClient,
): Promise<ProcedureResult<AdServeConfig>> {
  const currentConfig = await fetchAdServeConfig({ client })
  if (!currentConfig.ok) return currentConfig
  const args = {
    p_kill_switch_global: edits.isGlobalKill ?? null,
    p_kill_switch_per_placement: edits.killed ?? {},
    p_holdout_percent: edits.holdoutPercent ?? null,
    p_operator_notes: (edits.note ?? currentConfig.value.operator_notes) || null,
    p_change_reason: 'operator surface apply',
  }
  return callProcedure('set_ad_serve_config_authd_v1', args, adServeConfigSchema, { client, resultShape: 'whole' })
}
