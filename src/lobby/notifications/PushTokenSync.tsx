import { useEffect } from 'react'
import { beforeSignOut } from '../../accounts/session/authStore'
import { useAuth } from '../../accounts/session/useAuth'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { deferOpenExplanation, syncPushRegistration } from './pushOptIn'
import { revokeNotificationToken } from './pushTokens'

/**
 * Registers this device for the push notifications of the signed-in player. The registration of a previous player is
 * removed.
 */
export function PushTokenSync() {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  useEffect(deferOpenExplanation, [])
  useEffect(() => beforeSignOut(revokeNotificationToken), [])
  useEffect(() => {
    if (!userId) return
    void syncPushRegistration()
    return onReconnectOrReturn(() => void syncPushRegistration(false))
  }, [userId])
  return null
}
