import { useEffect, useState } from 'react'
import { fetchReferralStats, type ReferralStats } from '../../economy/referral/referralProcedures'

/** The player's invite code and what it has brought; nothing where the backend has none to tell. */
export function useReferralStats(userId: string | null): ReferralStats | null {
  const [known, setKnown] = useState<{ userId: string; row: ReferralStats } | null>(null)
  useEffect(() => {
    if (!userId) return
    let isWanted = true
    void fetchReferralStats().then(({ row }) => {
      if (isWanted && row) setKnown({ userId, row })
    })
    return () => {
      isWanted = false
    }
  }, [userId])
  return known?.userId === userId ? (known?.row ?? null) : null
}
