import { type ReactNode, useState } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { NotificationPrePermissionSheet } from './NotificationPrePermissionSheet'
import { sendsNativePush } from './nativePush'
import { type NotificationPreferences, notificationRecord, patchNotificationRecord } from './notificationPrefsStore'
import { transitionNotificationState } from './notificationState'
import { canReceivePush } from './obtainPushRegistration'
import { deferNotifications, enableNotifications, setNotifications } from './pushOptIn'

export type NotificationAccess =
  /** The browser does not support push notifications, or this deployment does not send any. */
  | 'unavailable'
  /** Only signed-in players can receive notifications. */
  | 'signed-out'
  | 'off'
  | 'asking'
  | 'on'
  /** The phone has denied the permission. The player may try again. */
  | 'blocked'

/** Text beside the switch, for each state of the permission. */
export const NOTIFICATION_ACCESS_TEXTS: Readonly<Record<NotificationAccess, string>> = Object.freeze({
  unavailable: sendsNativePush() ? 'Available in the phone app' : 'Not available yet',
  'signed-out': 'Sign in to get notifications',
  off: 'See a quick explanation before we ask',
  asking: 'Asking your phone…',
  on: 'Enabled on this device',
  blocked: "Blocked in your phone's settings",
})

export type NotificationSettings = {
  access: NotificationAccess
  preferences: NotificationPreferences
  /** Requests the permission for notifications. Players who have not seen the explanation see it first. */
  enable: () => void
  /**
   * Turns notifications on or off after the permission was granted. Turning them off also removes this device from the
   * backend.
   */
  setOn: (on: boolean) => void
  /** Dialog that explains notifications. The page can render it anywhere. */
  sheet: ReactNode
}

/** State and actions for the notification section of a settings page. */
export function useNotificationSettings(): NotificationSettings {
  const isGuest = useIdentity().kind === 'guest'
  const { state, preferences } = useLocalRecord(notificationRecord)
  const [isAsking, setAsking] = useState(false)
  const [isSheetOpen, setSheetOpen] = useState(false)

  function requestPermission() {
    setSheetOpen(false)
    setAsking(true)
    void enableNotifications().finally(() => setAsking(false))
  }

  function accessNow(): NotificationAccess {
    if (!canReceivePush()) return 'unavailable'
    if (isGuest) return 'signed-out'
    if (isAsking) return 'asking'
    if (state === 'system_granted') return 'on'
    return state === 'system_denied' || state === 'system_blocked' ? 'blocked' : 'off'
  }

  return {
    access: accessNow(),
    preferences,
    enable() {
      const nextState = transitionNotificationState(state, 'showPrePermission')
      if (nextState !== 'explained_shown') return requestPermission()
      patchNotificationRecord({ state: nextState })
      setSheetOpen(true)
    },
    setOn: (on) => void setNotifications(on),
    sheet: (
      <NotificationPrePermissionSheet
        open={isSheetOpen}
        onEnable={requestPermission}
        onDefer={() => {
          setSheetOpen(false)
          deferNotifications()
        }}
      />
    ),
  }
}
