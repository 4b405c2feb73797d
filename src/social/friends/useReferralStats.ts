import { useEffect, useState } from 'react'
import { fetchReferralStats, type ReferralStats } from '../../economy/referral/referralProcedures'

/**
 * Returns the player's referral code, with the number of invited players and earned coins; `null` if the backend has
 * none.
 */
export function useReferralStats(userId: string | null): ReferralStats | null {
  const [loadedStats, setKnown] = useState<{ userId: string; row: ReferralStats } | null>(null)
  useEffect(() => {
    if (!userId) return
    let isMounted = true
    void fetchReferralStats().then(({ row }) => {
      if (isMounted && row) setKnown({ userId, row })
    })
    return () => {
      isMounted = false
    }
  }, [userId])
  return loadedStats?.userId === userId ? (loadedStats?.row ?? null) : null
}
