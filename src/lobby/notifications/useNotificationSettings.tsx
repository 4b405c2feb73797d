import { type ReactNode, useState } from 'react'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { NotificationPrePermissionSheet } from './NotificationPrePermissionSheet'
import { type NotificationPreferences, notificationRecord, patchNotificationRecord } from './notificationPrefsStore'
import { transitionNotificationState } from './notificationState'
import { canReceivePush } from './obtainPushRegistration'
import { defer, optIn, setNotifications } from './pushOptIn'

export type NotificationAccess =
  /** This browser cannot be reached by messages. */
  | 'unavailable'
  /** Messages go to accounts only. */
  | 'signed-out'
  | 'off'
  | 'asking'
  | 'on'
  /** The phone refuses; it may be asked again. */
  | 'blocked'

/** What stands beside the switch, for each way that things are. */
export const NOTIFICATION_ACCESS_TEXTS: Readonly<Record<NotificationAccess, string>> = Object.freeze({
  unavailable: 'Available in the phone app',
  'signed-out': 'Sign in to get notifications',
  off: 'See a quick explanation before we ask',
  asking: 'Asking your phone…',
  on: 'Enabled on this device',
  blocked: "Blocked in your phone's settings",
})

export type NotificationSettings = {
  access: NotificationAccess
  preferences: NotificationPreferences
  /** Explains first, where the player has not read it; then the phone asks. */
  enable: () => void
  /** The master switch, once notifications are allowed: off forgets this device, on registers it again. */
  setOn: (on: boolean) => void
  /** To be drawn anywhere on the page. */
  sheet: ReactNode
}

/** All that a settings page needs for notifications. */
export function useNotificationSettings(): NotificationSettings {
  const isGuest = useWhoPlays().kind === 'guest'
  const { state, preferences } = useLocalRecord(notificationRecord)
  const [isAsking, setAsking] = useState(false)
  const [isSheetOpen, setSheetOpen] = useState(false)

  function ask() {
    setSheetOpen(false)
    setAsking(true)
    void optIn().finally(() => setAsking(false))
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
      const explained = transitionNotificationState(state, 'showPrePermission')
      if (explained !== 'explained_shown') return ask()
      patchNotificationRecord({ state: explained })
      setSheetOpen(true)
    },
    setOn: (on) => void setNotifications(on),
    sheet: (
      <NotificationPrePermissionSheet
        open={isSheetOpen}
        onEnable={ask}
        onDefer={() => {
          setSheetOpen(false)
          defer()
        }}
      />
    ),
  }
}
