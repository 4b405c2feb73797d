import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'

export interface AdFunnelEvent {
  readonly placementId: string
  readonly eventKind: string
  readonly platform: 'android' | 'web'
  readonly transactionId?: string
  readonly coinsCredited?: number
  readonly metadata?: Readonly<Record<string, unknown>>
}

/** Records a step of an ad offer for the operators' statistics. Does not wait for the result. */
export function recordAdFunnelEvent(event: AdFunnelEvent): void {
  const args = {
    p_placement_id: event.placementId,
    p_event_kind: event.eventKind,
    p_platform: event.platform,
    p_transaction_id: event.transactionId ?? null,
    p_coins_credited: event.coinsCredited ?? null,
    p_metadata: event.metadata ?? {},
  }
  void callProcedure('record_ad_funnel_event_v1', args, v.unknown(), { resultShape: 'whole' })
}
