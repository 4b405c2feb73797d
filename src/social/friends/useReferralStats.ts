import { useEffect, useState } from 'react'
import { fetchReferralStats, type ReferralStats } from '../../economy/referral/referralProcedures'
import { useRetryOnReconnect } from '../../shell/backend/useRetryOnReconnect'

/**
 * Returns the player's referral code, with the number of invited players and earned coins. Returns `undefined` while
 * they are loading, and `null` if they cannot be loaded.
 */
export function useReferralStats(userId: string | null): ReferralStats | null | undefined {
  const [response, setResponse] = useState<{ userId: string; row: ReferralStats | null } | null>(null)
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt must repeat the request
  useEffect(() => {
    if (!userId) return
    let isMounted = true
    void fetchReferralStats().then(({ row }) => {
      if (isMounted) setResponse({ userId, row })
    })
    return () => {
      isMounted = false
    }
  }, [userId, attempt])

  const stats = response?.userId === userId ? response?.row : undefined
  useRetryOnReconnect(stats === null, () => setAttempt((count) => count + 1))
  return stats
}
