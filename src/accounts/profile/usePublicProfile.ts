import { useEffect, useState } from 'react'
import { fetchPublicProfile, type PublicProfileResult } from './fetchPublicProfile'

/**
 * The public card of the player who is shown, once it has come. Null: nobody whose card could be read. One's own is never
 * an old one: it must say the same as the pages around it.
 */
export function usePublicProfile(userId: string | null, isOwn = false): PublicProfileResult | null {
  const [answer, setAnswer] = useState<{ userId: string; result: PublicProfileResult } | null>(null)

  useEffect(() => {
    if (!userId) return
    let isShown = true
    setAnswer(null)
    void fetchPublicProfile({ targetUserId: userId, refresh: isOwn }).then((result) => {
      if (isShown) setAnswer({ userId, result })
    })
    return () => {
      isShown = false
    }
  }, [userId, isOwn])

  return answer?.userId === userId ? answer.result : null
}
