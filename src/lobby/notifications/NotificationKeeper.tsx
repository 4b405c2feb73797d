import { useEffect } from 'react'
import { beforeSignOut, useAuth } from '../../accounts/session/useAuth'
import { onReturn } from '../../shell/device/onReturn'
import { closeLeftExplanation, keepNotifications, revokeLeftToken } from './pushOptIn'
import { revokeNotificationToken } from './pushTokens'

/**
 * Registers this device for the push notifications of the signed-in player. The registration of a previous player is
 * removed.
 */
export function NotificationKeeper() {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  useEffect(closeLeftExplanation, [])
  useEffect(() => beforeSignOut(revokeNotificationToken), [])
  useEffect(() => {
    if (!userId) return
    void keepNotifications()
    return onReturn(revokeLeftToken)
  }, [userId])
  return null
}
