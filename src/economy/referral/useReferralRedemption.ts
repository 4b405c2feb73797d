import { useEffect, useReducer } from 'react'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { backendOrNothing } from '../../shell/backend/backend'
import { clearPendingReferralCode, INITIAL_REFERRAL_STATE, readPendingReferralCode } from '../../shell/sharing/referral'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { isFinalAnswer, type ReferralState, referralReducer } from './referralReducer'

/**
 * Redeems the invite code that the player came with, once they are signed in. A grant shows in the wallet by itself.
 * The code stays for the next visit as long as the backend has not decided.
 */
export function useReferralRedemption(who: WhoPlays): Omit<ReferralState, 'resolvedForUserId'> {
  const [state, dispatch] = useReducer(referralReducer, INITIAL_REFERRAL_STATE)
  const userId = memberId(who)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state goes with the player it belongs to
  useEffect(() => () => dispatch({ type: 'reset' }), [userId])

  useOncePerPlayer(userId, async (userId, isStill) => {
    const code = readPendingReferralCode()
    const client = code && backendOrNothing()
    if (!client) return
    // Few come with a code.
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
