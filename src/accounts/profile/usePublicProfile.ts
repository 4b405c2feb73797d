import { useEffect, useState } from 'react'
import { useAuth } from '../session/useAuth'
import { useWhoPlays } from '../session/whoPlays'
import { fetchPublicProfile, type PublicProfileResult } from './fetchPublicProfile'

const NO_SESSION: PublicProfileResult = {
  status: 'error',
  errorMessage: 'Your account does not answer yet. This card fills in as soon as it does.',
}

/**
 * Returns a player's public profile, or null until it is loaded. The player's own profile is never taken from the
 * cache, so that it matches the rest of the page. Profiles cannot be loaded until the session is confirmed.
 */
export function usePublicProfile(userId: string | null, isOwn = false): PublicProfileResult | null {
  const [answer, setAnswer] = useState<{ userId: string; result: PublicProfileResult } | null>(null)
  const isSessionOpen = useWhoPlays().kind !== 'unknown'
  const isLooking = useAuth().status === 'loading'

  useEffect(() => {
    if (!userId || !isSessionOpen) return
    let isShown = true
    setAnswer(null)
    void fetchPublicProfile({ targetUserId: userId, refresh: isOwn }).then((result) => {
      if (isShown) setAnswer({ userId, result })
    })
    return () => {
      isShown = false
    }
  }, [userId, isOwn, isSessionOpen])

  if (userId && !isSessionOpen) return isLooking ? null : NO_SESSION
  return answer?.userId === userId ? answer.result : null
}
