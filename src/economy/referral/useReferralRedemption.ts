import { useEffect, useReducer } from 'react'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { backendOrUndefined } from '../../shell/backend/backend'
import { clearPendingReferralCode, INITIAL_REFERRAL_STATE, readPendingReferralCode } from '../../shell/sharing/referral'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { isFinalResult, type ReferralState, referralReducer } from './referralReducer'

/**
 * Redeems a stored referral code after the player has signed in. The wallet updates itself after a grant. The code is
 * kept for the next visit if the backend has not decided on it.
 */
export function useReferralRedemption(identity: PlayerIdentity): Omit<ReferralState, 'resolvedForUserId'> {
  const [state, dispatch] = useReducer(referralReducer, INITIAL_REFERRAL_STATE)
  const userId = signedInUserId(identity)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state must be reset for a new player
  useEffect(() => () => dispatch({ type: 'reset' }), [userId])

  useOncePerPlayer(userId, async (userId, isCurrent) => {
    const code = readPendingReferralCode()
    const client = code && backendOrUndefined()
    if (!client) return
    // Loaded on demand, because few players have a code.
    const procedures = await import('./referralProcedures').catch(() => null)
    if (!procedures || !isCurrent()) return
    dispatch({ type: 'start', userId })
    const result = await procedures.applyReferralCode(client, code)
    if (!isCurrent()) return
    dispatch({ type: 'resolve', userId, result })
    if (isFinalResult(result)) clearPendingReferralCode()
    if (result.status === 'granted') refreshSignedInWallet(userId)
  })

  const { resolvedForUserId: _, ...publicState } = state
  return publicState
}
