import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { fetchHasFriends } from './hasFriends'
import { presenceRouteLabel } from './presenceEntry'
import { joinPresence, leavePresence } from './presenceStore'

/**
 * Publishes the player's online status on a channel until the player signs out. All players on the channel receive each
 * status. To limit this traffic, players without friends join only when they open the friends page. If the request for
 * the friends has failed, the player may have some and joins.
 */
export function PresenceSync() {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? (user?.id ?? null) : null
  const routeLabel = presenceRouteLabel(useLocation().pathname)
  const hasFriends = useBackendCall(userId, () => fetchHasFriends(String(userId)))
  const mayHaveFriends = hasFriends.kind === 'failed' || ('value' in hasFriends && hasFriends.value === true)
  const shouldJoin = routeLabel === 'friends' || mayHaveFriends
  const [joinedId, setJoinedId] = useState<string | null>(null)
  if (shouldJoin && joinedId !== userId) setJoinedId(userId)
  const isJoined = userId !== null && joinedId === userId

  useEffect(() => {
    if (isJoined) joinPresence(userId, routeLabel)
  }, [isJoined, userId, routeLabel])
  useEffect(() => (userId ? leavePresence : undefined), [userId])
  return null
}
