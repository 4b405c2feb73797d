import { useEffect, useReducer } from 'react'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { backendOrNothing } from '../../shell/backend/backend'
import { clearPendingReferralCode, INITIAL_REFERRAL_STATE, readPendingReferralCode } from '../../shell/sharing/referral'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { isFinalAnswer, type ReferralState, referralReducer } from './referralReducer'

/**
 * Redeems a stored referral code after the player has signed in. The wallet updates itself after a grant. The code is
 * kept for the next visit if the backend has not decided on it.
 */
export function useReferralRedemption(who: WhoPlays): Omit<ReferralState, 'resolvedForUserId'> {
  const [state, dispatch] = useReducer(referralReducer, INITIAL_REFERRAL_STATE)
  const userId = memberId(who)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state must be reset for a new player
  useEffect(() => () => dispatch({ type: 'reset' }), [userId])

  useOncePerPlayer(userId, async (userId, isStill) => {
    const code = readPendingReferralCode()
    const client = code && backendOrNothing()
    if (!client) return
    // Loaded on demand, because few players have a code.
    const procedures = await import('./referralProcedures').catch(() => null)
    if (!procedures || !isStill()) return
    dispatch({ type: 'start', userId })
    const result = await procedures.applyReferralCode(client, code)
    if (!isStill()) return
    dispatch({ type: 'resolve', userId, result })
    if (isFinalAnswer(result)) clearPendingReferralCode()
    if (result.status === 'granted') refreshSignedInWallet(userId)
  })

  const { resolvedForUserId: _, ...shown } = state
  return shown
}
