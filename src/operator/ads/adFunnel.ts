import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

const count = v.fallback(v.optional(v.number(), 0), 0)
const rowsSchema = v.array(
  v.object({
    placement_id: v.string(),
    event_kind: v.string(),
    platform: v.string(),
    events: count,
    coins_granted: count,
  }),
)

/** Number of ad events of one kind, and the coins granted, for one ad placement on one platform. */
export type AdFunnelSummaryRow = v.InferOutput<typeof rowsSchema>[number]

const FUNNEL_HOURS = 24

export const fetchAdFunnel = (client?: ProcedureClient): Promise<ProcedureResult<AdFunnelSummaryRow[]>> =>
  callProcedure('get_ad_funnel_summary_authd_v1', { p_window_hours: FUNNEL_HOURS }, rowsSchema, {
    client,
    resultShape: 'whole',
  })
