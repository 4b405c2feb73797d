export const NOTIFICATION_STATES = [
  /** The player has not seen the explanation of notifications. */
  'uninitialized',
  'explained_shown',
  'user_deferred',
  /** The player agreed, and the phone's permission dialog is open. */
  'user_opted_in',
  'system_granted',
  'system_denied',
  /** The player agreed again after the phone had denied the permission, and the phone has not granted it since. */
  'system_blocked',
] as const

export type NotificationPermissionState = (typeof NOTIFICATION_STATES)[number]
export type NotificationEvent = 'showPrePermission' | 'userDeferred' | 'userOptedIn' | 'systemGranted' | 'systemDenied'

const TRANSITIONS: Partial<
  Record<NotificationPermissionState, Partial<Record<NotificationEvent, NotificationPermissionState>>>
> = {
  uninitialized: { showPrePermission: 'explained_shown' },
  explained_shown: { userDeferred: 'user_deferred', userOptedIn: 'user_opted_in' },
  user_deferred: { showPrePermission: 'explained_shown' },
  user_opted_in: { systemGranted: 'system_granted', systemDenied: 'system_denied' },
  system_denied: { userOptedIn: 'system_blocked' },
}

/** Returns the next state of the notification permission. Events that do not apply to a state leave it unchanged. */
export const transitionNotificationState = (
  state: NotificationPermissionState,
  event: NotificationEvent,
): NotificationPermissionState => TRANSITIONS[state]?.[event] ?? state

export const canShowPrePermission = ({
  state,
  userGesture,
}: {
  state: NotificationPermissionState
  userGesture: boolean
}) => userGesture && (state === 'uninitialized' || state === 'user_deferred')

export const isOptedIn = (state: NotificationPermissionState) => state === 'user_opted_in'
