import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { presenceRouteLabel } from './presenceEntry'
import { joinPresence, leavePresence } from './presenceStore'

/** Shows the signed-in player's friends where the player is, on every page, until the sign-out. */
export function PresenceKeeper() {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  const routeLabel = presenceRouteLabel(useLocation().pathname)

  useEffect(() => {
    if (userId) joinPresence(userId, routeLabel)
  }, [userId, routeLabel])
  useEffect(() => (userId ? leavePresence : undefined), [userId])
  return null
}
