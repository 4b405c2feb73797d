import * as v from 'valibot'
import { callProcedure, needsSignIn, type ProcedureClient } from '../../shell/backend/procedure'
import { normalizeReferralCode } from '../../shell/sharing/appInvites'
import { REFERRAL_STATUSES, type ReferralStatus, referralErrorText } from '../../shell/sharing/referral'

const numberColumn = v.fallback(v.nullable(v.number()), null)
const redemptionSchema = v.object({
  status: v.fallback(v.nullable(v.picklist(REFERRAL_STATUSES)), null),
  invitee_coins_delta: numberColumn,
  invitee_coins_balance_after: numberColumn,
})
const statsSchema = v.object({
  referral_code: v.fallback(v.string(), ''),
  total_invited: v.fallback(v.number(), 0),
  total_coins_earned: v.fallback(v.number(), 0),
})

export type ReferralRow = v.InferOutput<typeof redemptionSchema>
export type ReferralResult = {
  status: ReferralStatus | 'rpc_unavailable' | 'error'
  row: ReferralRow | null
  errorMessage: string | null
}

export type ReferralStats = v.InferOutput<typeof statsSchema>
export type ReferralStatsResult =
  | { status: 'ready'; row: ReferralStats; errorMessage: null }
  | { status: 'rpc_unavailable' | 'unauthenticated' | 'error'; row: null; errorMessage: string | null }

/** Redeems a friend's referral code for the signed-in player. The backend decides whether it is valid. Never throws. */
export async function applyReferralCode(
  client: ProcedureClient | undefined,
  code: string | null | undefined,
): Promise<ReferralResult> {
  const p_code = normalizeReferralCode(code)
  if (!p_code) return { status: 'invalid_code', row: null, errorMessage: null }
  const result = await callProcedure('apply_referral_v1', { p_code }, redemptionSchema, { client })
  if (result.ok) return { status: result.value.status ?? 'error', row: result.value, errorMessage: null }
  if (result.reason === 'missing') return { status: 'rpc_unavailable', row: null, errorMessage: null }
  const isEmpty = result.reason === 'unreadable'
  return {
    status: 'error',
    row: null,
    errorMessage: isEmpty ? 'Empty referral response' : referralErrorText(result.error),
  }
}

/** Returns the player's own referral code, and how many friends and coins it has brought. Never throws. */
export async function fetchReferralStats(client?: ProcedureClient): Promise<ReferralStatsResult> {
  const result = await callProcedure('get_referral_stats_v1', {}, statsSchema, { client })
  if (result.ok) return { status: 'ready', row: result.value, errorMessage: null }
  if (result.reason === 'missing') return { status: 'rpc_unavailable', row: null, errorMessage: null }
  if (needsSignIn(result.reason)) return { status: 'unauthenticated', row: null, errorMessage: null }
  const isEmpty = result.reason === 'unreadable'
  const errorMessage = isEmpty ? 'Empty referral stats response' : referralErrorText(result.error)
  return { status: 'error', row: null, errorMessage }
}
