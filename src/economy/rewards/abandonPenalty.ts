import * as v from 'valibot'
import { getGuestDeviceId, isValidGuestDeviceId } from '../../accounts/guest/guestDeviceId'
import { callProcedure, type ProcedureClient, type ProcedureError } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { ABANDON_PENALTY_COINS } from '../catalogues/prices'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { hasCompany } from './leaveGuard'

export type AbandonPenaltyResult =
  /** On all of these the player may go. */
  | { readonly status: 'applied' | 'already-applied'; readonly deductedCoins: number }
  | { readonly status: 'no-charge-guest' | 'no-charge-bot-room' | 'rpc-unavailable'; readonly deductedCoins: 0 }
  | { readonly status: 'error'; readonly deductedCoins: 0; readonly errorMessage: string }

const penaltySchema = v.object({
  configured_penalty_coins: v.fallback(v.number(), 0),
  deducted_coins: v.fallback(v.number(), 0),
  already_applied: v.fallback(v.boolean(), false),
})

function isMissingProcedureError({ code, message }: ProcedureError): boolean {
  return code === '42883' || /function .*does not exist|could not find the function/i.test(message)
}

/** Charges a player who confirmed leaving a private table. A guest pays nothing; the device is noted instead. */
export async function applyPrivateTableAbandonPenalty(leaving: {
  readonly userId: string | null | undefined
  readonly roomId: string
  readonly matchId: string
  /** Seats that are not computer players. */
  readonly humanSeatCount: number
  readonly client?: ProcedureClient
}): Promise<AbandonPenaltyResult> {
  const { userId, client, humanSeatCount } = leaving
  const free = (status: 'no-charge-guest' | 'no-charge-bot-room' | 'rpc-unavailable') =>
    ({ status, deductedCoins: 0 }) as const
  const fail = (errorMessage: string) => ({ status: 'error', deductedCoins: 0, errorMessage }) as const
  const match = { p_room_id: leaving.roomId, p_match_id: leaving.matchId }
  if (!isFeatureEnabled('economy_phase2')) return free('rpc-unavailable')

  if (!userId) {
    const p_device_id = getGuestDeviceId()
    if (hasCompany(humanSeatCount) && isValidGuestDeviceId(p_device_id))
      await callProcedure('log_guest_device_abandon_v1', { p_device_id, ...match, p_ua_hash: null }, v.unknown(), {
        client,
      })
    return free('no-charge-guest')
  }
  if (!hasCompany(humanSeatCount)) return free('no-charge-bot-room')

  const answer = await callProcedure('apply_private_table_abandon_penalty_v1', match, penaltySchema, { client })
  if (!answer.ok) {
    if (answer.reason === 'no-backend') return free('no-charge-guest')
    if (answer.reason === 'unreadable') return fail('Empty penalty response')
    if (isMissingProcedureError(answer.error)) return free('rpc-unavailable')
    return fail(answer.error.message.slice(0, 200) || 'Server error')
  }
  const { configured_penalty_coins: configured, deducted_coins: deductedCoins, already_applied } = answer.value
  if (configured > 0 && configured !== ABANDON_PENALTY_COINS) return fail('Penalty amount mismatch')
  if (deductedCoins > 0) refreshSignedInWallet(userId)
  return { status: already_applied ? 'already-applied' : 'applied', deductedCoins }
}
