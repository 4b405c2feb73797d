import { useEffect, useState } from 'react'
import { fetchPublicProfile, type PublicProfileResult } from './fetchPublicProfile'

/** The public card of the player who is shown, once it has come. Null: nobody whose card could be read. */
export function usePublicProfile(userId: string | null): PublicProfileResult | null {
  const [answer, setAnswer] = useState<{ userId: string; result: PublicProfileResult } | null>(null)

  useEffect(() => {
    if (!userId) return
    let isShown = true
    setAnswer(null)
    void fetchPublicProfile({ targetUserId: userId }).then((result) => {
      if (isShown) setAnswer({ userId, result })
    })
    return () => {
      isShown = false
    }
  }, [userId])

  return answer?.userId === userId ? answer.result : null
}
