import { INITIAL_REFERRAL_STATE } from '../../shell/sharing/referral'
import type { ReferralAnswer } from './referralProcedures'

export type ReferralState = {
  readonly status: 'idle' | 'applying' | 'granted' | 'rejected' | 'error'
  readonly rpcStatus: ReferralAnswer['status'] | null
  readonly invitee_coins_delta: number
  readonly invitee_coins_balance_after: number | null
  readonly error: string | null
  readonly grantAppliedThisSession: boolean
  readonly resolvedForUserId: string | null
}

type ReferralAction =
  { type: 'start'; userId: string } | { type: 'resolve'; userId: string; result: ReferralAnswer } | { type: 'reset' }

/** True if a retry would give the same result, so that the stored code can be deleted. */
export const isFinalAnswer = ({ status }: ReferralAnswer) =>
  status !== 'error' && status !== 'rpc_unavailable' && status !== 'unauthenticated'

export function referralReducer(state: ReferralState, action: ReferralAction): ReferralState {
  if (action.type === 'reset') return state.status === 'idle' ? state : INITIAL_REFERRAL_STATE
  const fresh = { ...INITIAL_REFERRAL_STATE, resolvedForUserId: action.userId }
  if (action.type === 'start') return { ...fresh, status: 'applying' }
  const { result } = action
  const { status: rpcStatus, row, errorMessage } = result
  if (rpcStatus === 'granted')
    return {
      ...fresh,
      status: 'granted',
      rpcStatus,
      invitee_coins_delta: row?.invitee_coins_delta ?? 0,
      invitee_coins_balance_after: row?.invitee_coins_balance_after ?? null,
      grantAppliedThisSession: true,
    }
  if (isFinalAnswer(result)) return { ...fresh, status: 'rejected', rpcStatus }
  return { ...fresh, status: 'error', rpcStatus, error: errorMessage }
}
