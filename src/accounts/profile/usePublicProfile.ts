import { useEffect, useState } from 'react'
import { useIdentity } from '../session/playerIdentity'
import { useAuth } from '../session/useAuth'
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
  const [response, setResponse] = useState<{ userId: string; result: PublicProfileResult } | null>(null)
  const isSessionOpen = useIdentity().kind !== 'unknown'
  const isLoading = useAuth().status === 'loading'

  useEffect(() => {
    if (!userId || !isSessionOpen) return
    let isCurrent = true
    setResponse(null)
    void fetchPublicProfile({ targetUserId: userId, refresh: isOwn }).then((result) => {
      if (isCurrent) setResponse({ userId, result })
    })
    return () => {
      isCurrent = false
    }
  }, [userId, isOwn, isSessionOpen])

  if (userId && !isSessionOpen) return isLoading ? null : NO_SESSION
  return response?.userId === userId ? response.result : null
}
