import { INITIAL_REFERRAL_STATE } from '../../shell/sharing/referral'
import type { ReferralResult } from './referralProcedures'

export type ReferralState = {
  readonly status: 'idle' | 'applying' | 'granted' | 'rejected' | 'error'
  readonly rpcStatus: ReferralResult['status'] | null
  readonly invitee_coins_delta: number
  readonly invitee_coins_balance_after: number | null
  readonly error: string | null
  readonly grantAppliedThisSession: boolean
  readonly resolvedForUserId: string | null
}

type ReferralAction =
  { type: 'start'; userId: string } | { type: 'resolve'; userId: string; result: ReferralResult } | { type: 'reset' }

/** True if a retry would give the same result, so that the stored code can be deleted. */
export const isFinalResult = ({ status }: ReferralResult) =>
  status !== 'error' && status !== 'rpc_unavailable' && status !== 'unauthenticated'

export function referralReducer(state: ReferralState, action: ReferralAction): ReferralState {
  if (action.type === 'reset') return state.status === 'idle' ? state : INITIAL_REFERRAL_STATE
  const initialState = { ...INITIAL_REFERRAL_STATE, resolvedForUserId: action.userId }
  if (action.type === 'start') return { ...initialState, status: 'applying' }
  const { result } = action
  const { status: rpcStatus, row, errorMessage } = result
  if (rpcStatus === 'granted')
    return {
      ...initialState,
      status: 'granted',
      rpcStatus,
      invitee_coins_delta: row?.invitee_coins_delta ?? 0,
      invitee_coins_balance_after: row?.invitee_coins_balance_after ?? null,
      grantAppliedThisSession: true,
    }
  if (isFinalResult(result)) return { ...initialState, status: 'rejected', rpcStatus }
  return { ...initialState, status: 'error', rpcStatus, error: errorMessage }
}
