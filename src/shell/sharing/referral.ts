import { isRecord } from '../backend/backend'
import { readText, removeText, writeText } from '../storage/storage'
import { playerKey } from '../storage/storageNamespaces'
import { normalizeReferralCode } from './appInvites'

const KEY = 'velmora304.pendingReferralCode.v1'
const NO_REASON = "Couldn't apply invite code"
const MAX_MESSAGE_LENGTH = 120

/** Possible results of redeeming an invite code. */
export const REFERRAL_STATUSES = [
  'granted',
  'already_redeemed',
  'invalid_code',
  'code_not_found',
  'self_referral',
  'invitee_already_played',
  'unauthenticated',
] as const

export type ReferralStatus = (typeof REFERRAL_STATUSES)[number]

export const INITIAL_REFERRAL_STATE = {
  status: 'idle',
  rpcStatus: null,
  invitee_coins_delta: 0,
  invitee_coins_balance_after: null,
  error: null,
  grantAppliedThisSession: false,
  resolvedForUserId: null,
} as const

/**
 * Saves the invite code from a friend's link until the player signs in. Other players of this device do not see the
 * code. Returns whether the code was saved.
 */
export function storePendingReferralCode(value: unknown): boolean {
  const code = normalizeReferralCode(value)
  return code !== undefined && writeText(playerKey(KEY), code)
}

export function readPendingReferralCode(): string | null {
  const stored = readText(playerKey(KEY))
  const code = normalizeReferralCode(stored)
  if (stored !== null && code === undefined) removeText(playerKey(KEY))
  return code ?? null
}

export function clearPendingReferralCode() {
  removeText(playerKey(KEY))
}

export function referralErrorText(error: unknown): string {
  if (!isRecord(error)) return NO_REASON
  if (error.code === '42501') return 'Sign-in expired — please sign in again'
  if (typeof error.message !== 'string') return NO_REASON
  return error.message.length > MAX_MESSAGE_LENGTH ? `${error.message.slice(0, MAX_MESSAGE_LENGTH)}…` : error.message
}
