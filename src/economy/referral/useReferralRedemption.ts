import { useEffect, useReducer } from 'react'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { useOncePerPlayer } from '../../accounts/session/useOncePerPlayer'
import { backendOrUndefined } from '../../shell/backend/backend'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'
import { clearPendingReferralCode, INITIAL_REFERRAL_STATE, readPendingReferralCode } from '../../shell/sharing/referral'
import { refreshSignedInWallet } from '../wallet/sharedWallets'
import { applyReferralCode } from './referralProcedures'
import { isFinalResult, type ReferralState, referralReducer } from './referralReducer'

/** Time before the first retry. It doubles with each attempt, up to an hour. */
const RETRY_AFTER_MS = 15_000
const MAX_RETRY_AFTER_MS = 3_600_000

/**
 * Redeems a stored referral code after the player has signed in, and repeats the request until the backend has decided
 * on the code. The wallet updates itself after a grant.
 */
export function useReferralRedemption(identity: PlayerIdentity): Omit<ReferralState, 'resolvedForUserId'> {
  const [state, dispatch] = useReducer(referralReducer, INITIAL_REFERRAL_STATE)
  const [attempt, retry] = useReducer((count: number) => count + 1, 0)
  const userId = signedInUserId(identity)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the state must be reset for a new player
  useEffect(() => () => dispatch({ type: 'reset' }), [userId])

  useOncePerPlayer(
    userId,
    async (userId, isCurrent) => {
      const code = readPendingReferralCode()
      const client = code && backendOrUndefined()
      if (!client) return
      dispatch({ type: 'start', userId })
      const result = await applyReferralCode(client, code)
      if (!isCurrent()) return
      dispatch({ type: 'resolve', userId, result })
      if (isFinalResult(result)) clearPendingReferralCode()
      // If the answer to an earlier request was lost, the coins have been paid already.
      if (result.status === 'granted' || result.status === 'already_redeemed') refreshSignedInWallet(userId)
    },
    attempt,
  )

  const hasFailed = state.status === 'error' && state.rpcStatus !== 'rpc_unavailable'
  useRetryOnReconnect(hasFailed, retry)
  useEffect(() => {
    if (!hasFailed) return
    const timer = setTimeout(retry, Math.min(RETRY_AFTER_MS * 2 ** attempt, MAX_RETRY_AFTER_MS))
    return () => clearTimeout(timer)
  }, [hasFailed, attempt])

  const { resolvedForUserId: _, ...publicState } = state
  return publicState
}
